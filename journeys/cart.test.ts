/*
 * Plays five purchases in a browser, most of them around timing: quick or repeated taps, slowly
 * loading code, a return from another app. The first two tests click through the shop as a guest
 * and sign in on the way. The other three create a new customer and let `goTo` walk to the page in
 * question, so they don't depend on the cart of an earlier test.
 */
import { expect, test } from 'vitest'
import { wait } from '#/platform/wait'
import { createCustomer, getTopPage, goTo } from '../scripts/faults/walk'
import { enlargeText, openShop, signIn } from './shop'

const shop = openShop()

test('a guest changes quantities with quick taps, keeps the cart after a reload, and signs in to choose the delivery', async () => {
  const page = await shop.visit('/produto/1015')
  await page.getByRole('button', { name: 'Comprar' }).first().click()
  await page.getByRole('button', { name: 'Ir para o carrinho' }).click()

  // Other pages can stay in the document below the top one, so all lookups are bound to the cart.
  const cart = page.locator('[data-page=CartPage]')
  const increaseButton = cart.getByRole('button', { name: 'Aumentar a quantidade' })
  // A function, because the number has to be read anew after each change.
  const quantity = () => cart.getByRole('button', { name: /^Quantidade/ }).innerText()
  const productCount = cart.getByText('Produtos (3)')
  await cart.getByRole('button', { name: 'Ver detalhes' }).click()
  await increaseButton.click()
  await increaseButton.click()
  // One product plus two clicks makes 3. The number is read once and without waiting, so the
  // screen has to follow each click at once.
  expect(await quantity()).toBe('3')
  await productCount.waitFor()

  // Enter replaces the text field by the button again, and must not press that button at the same time.
  await cart.getByRole('button', { name: /^Quantidade/ }).click()
  // The typed digit has to replace the old one; if it were appended, the quantity would be 33.
  await page.keyboard.type('3')
  await page.keyboard.press('Enter')
  // If Enter also pressed the button, the text field would be back, and there would be no button
  // to read from.
  expect(await quantity()).toBe('3')

  await page.reload()
  // The details are closed again after the reload.
  await cart.getByRole('button', { name: 'Ver detalhes' }).click()
  await productCount.waitFor()
  expect(await quantity()).toBe('3')

  await cart.getByRole('button', { name: 'Continuar a compra' }).click()
  await signIn(page, 'ana@torvale.sandbox')
  // The page can exist while another one still covers it. Without `inert` it is on top.
  await page.locator('[data-page=OrderSelectDeliveryPage]:not([inert])').waitFor()
  await page.goBack()
  // now the customer's address is known, so the cart shows the freight
  await cart.getByText('Para pagamentos aprovados hoje').waitFor()
})

test('on a slow network, the cart is visible again when the customer comes back from the delivery right after signing in', async () => {
  const page = await shop.visit('/produto/1015')
  await page.getByRole('button', { name: 'Comprar' }).first().tap()
  await page.getByRole('button', { name: 'Ir para o carrinho' }).tap()
  const continueButton = page.locator('[data-page=CartPage]').getByRole('button', { name: 'Continuar a compra' })
  await continueButton.waitFor()
  // Delays scripts by half a second each, except those whose names begin with `start-`:
  // `assets/cart-1.js` waits, `assets/start-1.js` doesn't. The route is added after the cart has
  // been filled, so the slowness begins with the reload.
  await page.route(/assets\/(?!start-).*\.js/, async route => {
    await wait(500)
    await route.continue()
  })
  await page.reload()
  await continueButton.tap()
  await signIn(page, 'ana@torvale.sandbox')
  await page.locator('[data-page=OrderSelectDeliveryPage]:not([inert])').waitFor()
  await page.goBack()
  // This waits for a visible button, so a cart that is present but hidden fails the test.
  await continueButton.waitFor()
  // some code may still be loading
  await page.unrouteAll({ behavior: 'ignoreErrors' })
})

test('a tap on "Finalizar Compra" right after the review appears is ignored, a later one places the order', async () => {
  const page = await shop.visit()
  await goTo({ page, email: createCustomer().email, hasProduct: false }, 'OrderSummaryPage')
  const orderButton = getTopPage(page).getByRole('button', { name: 'Finalizar Compra' })
  // Both steps run in one script inside the page, so practically no time passes between them. A
  // tap sent from the test would come later.
  await orderButton.evaluate((button: HTMLElement) => {
    // the customer returns from another app and taps at once
    dispatchEvent(new Event('focus'))
    button.click()
  })
  await page.waitForTimeout(1300)
  // The button must still be on the top page here, which shows that the first click was ignored.
  await orderButton.tap()
  await getTopPage(page).getByText('Copiar Código').waitFor()
})

test('a second quick tap on "Novo cartão crédito" leaves the cursor in the field for the number of the card', async () => {
  const page = await shop.visit()
  await goTo({ page, email: createCustomer().email, hasProduct: false }, 'Paymentpage')
  const newCardButton = getTopPage(page).getByRole('button', { name: /^Novo cartão/ })
  // in the middle of the screen, so that no bar covers it
  await newCardButton.evaluate(button => button.scrollIntoView({ block: 'center' }))
  await page.waitForTimeout(1300)
  // Read after scrolling, because the position is relative to the screen.
  const { x, y } = (await newCardButton.boundingBox())!
  // Taps a point on the screen and not an element, so the second tap hits whatever lies there by
  // then.
  const tap = () => page.touchscreen.tap(x + 30, y + 30)
  await tap()
  // The function runs in the page and can't see the variables of the test, so the position is
  // passed in. The field is 60 pixels wide and starts at `x`, so a tap at `x + 30` hits its
  // middle.
  await page.getByLabel('Validade').evaluate(
    (field, [left, top]) => {
      // puts the field under the finger
      field.style.cssText = `position: fixed; z-index: 9; left: ${left}px; top: ${top}px; width: 60px`
      // the browser moves the focus right after this event
      field.addEventListener('mousedown', () => setTimeout(() => field.setAttribute('data-tapped', '')))
      // on a slow machine too, the page must still be new at the second tap
      setInterval(() => dispatchEvent(new Event('focus')), 50)
    },
    [x, y],
  )
  await tap()
  // The mark is set after the browser has handled the press. Checking the focus earlier would miss
  // a wrong move.
  await page.locator('[data-tapped]').waitFor()
  expect(await page.getByLabel('Número do Cartão').evaluate(field => field === document.activeElement)).toBe(true)
})

test('with large text, the total stays on the screen if the customer has chosen a store', async () => {
  const page = await shop.visit()
  await goTo({ page, email: createCustomer().email, hasProduct: false }, 'OrderSelectDeliveryPage')
  await page.setViewportSize({ width: 360, height: 740 })
  await enlargeText(page)
  // Each text appears through the tap before it, so the order is fixed. The pause keeps the app
  // from ignoring the tap as too quick.
  for (const text of ['Retira Loja', 'Torvale Santo Amaro', 'Confirmar local']) {
    await page.waitForTimeout(1300)
    await getTopPage(page).getByText(text).first().tap()
  }
  await getTopPage(page).getByText('Alterar local').waitFor()
  // Content wider than the frame would push the total off the side; 0 means that nothing sticks
  // out.
  expect(await getTopPage(page).evaluate(frame => frame.scrollWidth - frame.clientWidth)).toBe(0)
})

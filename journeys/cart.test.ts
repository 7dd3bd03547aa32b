import { expect, test } from 'vitest'
import { wait } from '#/platform/wait'
import { createCustomer, getTopPage, goTo } from '../scripts/faults/walk'
import { openShop, signIn } from './shop'

const shop = openShop()

test('a guest changes quantities with quick taps, keeps the cart after a reload, and signs in to choose the delivery', async () => {
  const page = await shop.visit('/produto/1015')
  await page.getByRole('button', { name: 'Comprar' }).first().click()
  await page.getByRole('button', { name: 'Ir para o carrinho' }).click()

  const cart = page.locator('[data-page=CartPage]')
  const increaseButton = cart.getByRole('button', { name: 'Aumentar a quantidade' })
  const quantity = () => cart.getByRole('button', { name: /^Quantidade/ }).innerText()
  const productCount = cart.getByText('Produtos (3)')
  await cart.getByRole('button', { name: 'Ver detalhes' }).click()
  await increaseButton.click()
  await increaseButton.click()
  expect(await quantity()).toBe('3')
  await productCount.waitFor()

  // Enter replaces the text field by the button again, and must not press that button at the same time.
  await cart.getByRole('button', { name: /^Quantidade/ }).click()
  await page.keyboard.type('3')
  await page.keyboard.press('Enter')
  expect(await quantity()).toBe('3')

  await page.reload()
  await cart.getByRole('button', { name: 'Ver detalhes' }).click()
  await productCount.waitFor()
  expect(await quantity()).toBe('3')

  await cart.getByRole('button', { name: 'Continuar a compra' }).click()
  await signIn(page, 'ana@torvale.sandbox')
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
  await page.route(/assets\/(?!start-).*\.js/, async route => {
    await wait(500)
    await route.continue()
  })
  await page.reload()
  await continueButton.tap()
  await signIn(page, 'ana@torvale.sandbox')
  await page.locator('[data-page=OrderSelectDeliveryPage]:not([inert])').waitFor()
  await page.goBack()
  await continueButton.waitFor()
  // some code may still be loading
  await page.unrouteAll({ behavior: 'ignoreErrors' })
})

test('a tap on "Finalizar Compra" right after the review appears is ignored, a later one places the order', async () => {
  const page = await shop.visit()
  await goTo({ page, email: createCustomer().email, hasProduct: false }, 'OrderSummaryPage')
  const orderButton = getTopPage(page).getByRole('button', { name: 'Finalizar Compra' })
  await orderButton.evaluate((button: HTMLElement) => {
    // the customer returns from another app and taps at once
    dispatchEvent(new Event('focus'))
    button.click()
  })
  await page.waitForTimeout(1300)
  await orderButton.tap()
  await getTopPage(page).getByText('Copiar Código').waitFor()
})

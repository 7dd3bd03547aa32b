import { expect, test } from 'vitest'
import { getTopPage, goTo, newCustomer } from '../scripts/faults/walk'
import { openShop, signIn } from './shop'

const shop = openShop()

test('a guest’s cart takes quick taps, survives a new start, and leads through the sign-in to the delivery', async () => {
  const page = await shop.visit('/produto/1015')
  await page.getByRole('button', { name: 'Comprar' }).first().click()
  await page.getByRole('button', { name: 'Ir para o carrinho' }).click()

  const cart = page.locator('[data-page=CartPage]')
  const more = cart.getByRole('button', { name: 'Aumentar a quantidade' })
  const quantity = () => cart.getByRole('button', { name: /^Quantidade/ }).innerText()
  const products = cart.getByText('Produtos (3)')
  await cart.getByRole('button', { name: 'Ver detalhes' }).click()
  await more.click()
  await more.click()
  expect(await quantity()).toBe('3')
  await products.waitFor()

  // the key that ends the typing doesn't press the button that comes back
  await cart.getByRole('button', { name: /^Quantidade/ }).click()
  await page.keyboard.type('3')
  await page.keyboard.press('Enter')
  expect(await quantity()).toBe('3')

  await page.reload()
  await cart.getByRole('button', { name: 'Ver detalhes' }).click()
  await products.waitFor()
  expect(await quantity()).toBe('3')

  await cart.getByRole('button', { name: 'Continuar a compra' }).click()
  await signIn(page, 'ana@torvale.sandbox')
  await page.locator('[data-page=OrderSelectDeliveryPage]:not([inert])').waitFor()
  await page.goBack()
  // the address is known now, and with it the freight
  await cart.getByText('Para pagamentos aprovados hoje').waitFor()
})

test('nobody orders what they can’t have read, and who has read it orders with the first tap', async () => {
  const page = await shop.visit()
  await goTo({ page, email: newCustomer().email, hasProduct: false }, 'OrderSummaryPage')
  const order = getTopPage(page).getByRole('button', { name: 'Finalizar Compra' })
  await order.evaluate((button: HTMLElement) => {
    // back from another app
    dispatchEvent(new Event('focus'))
    button.click()
  })
  await page.waitForTimeout(1300)
  await order.tap()
  await getTopPage(page).getByText('Copiar Código').waitFor()
})

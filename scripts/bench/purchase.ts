import type { Locator, Page } from 'playwright-core'
import { signIn } from '../../journeys/shop'
import { type OpenShop, waitForPreloading } from './tools'

/** Signs a customer in, and returns the tab with the page of their account. */
export async function signInAndOpenAccount(open: OpenShop, login = 'ana@torvale.sandbox') {
  const account = await open('/minha-conta')
  await account.getByRole('button', { name: 'Entrar ou criar conta' }).tap()
  await signIn(account, login)
  await account.getByText('Sair', { exact: true }).waitFor()
  return account
}

/**
 * Adds a product to the cart and continues through the given pages of the checkout. Returns the tab and the button that
 * leads to the next page, which the caller can tap.
 */
export async function buyAndPassSteps(open: OpenShop, ...steps: string[]): Promise<[Page, Locator]> {
  const shop = await open('/produto/1015')
  await shop.getByRole('button', { name: 'Comprar' }).first().tap()
  let nextButton = shop.getByRole('button', { name: 'Ir para o carrinho' })
  for (const step of steps) {
    await nextButton.tap()
    nextButton = shop.locator(`[data-page=${step}]`).getByRole('button', { name: 'Continuar a compra' })
    await nextButton.waitFor()
    // without this, the app would also ignore the next tap as a double tap
    await waitForPreloading(shop)
  }
  return [shop, nextButton]
}

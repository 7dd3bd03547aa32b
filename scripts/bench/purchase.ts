import type { Locator, Page } from 'playwright-core'
import { signIn } from '../../journeys/shop'
import type { OpenShop } from './tools'

/** The account's page of a customer who has signed in. */
export async function openAccount(open: OpenShop, login = 'ana@torvale.sandbox') {
  const account = await open('/minha-conta')
  await account.getByRole('button', { name: 'Entrar ou criar conta' }).tap()
  await signIn(account, login)
  await account.getByText('Sair', { exact: true }).waitFor()
  return account
}

/** Buys a product and goes on from each of the steps; the last one's button is left to be tapped. */
export async function buyUpTo(open: OpenShop, ...steps: string[]): Promise<[Page, Locator]> {
  const shop = await open('/produto/1015')
  await shop.getByRole('button', { name: 'Comprar' }).first().tap()
  let button = shop.getByRole('button', { name: 'Ir para o carrinho' })
  for (const step of steps) {
    await button.tap()
    button = shop.locator(`[data-page=${step}]`).getByRole('button', { name: 'Continuar a compra' })
    await button.waitFor()
    // The next step's code comes while nothing else is to be done. A quicker tap would pass for the second of a double one.
    await shop.waitForTimeout(2000)
  }
  return [shop, button]
}

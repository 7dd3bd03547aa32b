/*
 * Follows customers through signing in, restarting, being signed out from elsewhere and signing
 * out themselves. The prize draw serves as the probe in the first test: it opens for a customer
 * and leads to the login page for a guest. Each full page load starts the app anew, so whatever is
 * still known after it must have been stored. Holds and blocked files are set before the load that
 * they should affect.
 */
import { expect, test } from 'vitest'
import { environment } from '#sandbox/environment'
import { sandbox } from '#sandbox/index'
import { openShop, signIn } from './shop'

const shop = openShop()

test('a customer signs in step by step, and stays signed in until another phone signs them out', async () => {
  // only customers can open the prize draw
  sandbox.answer('https://generic.sandbox/config', 200, { results: { habilitaSorteio: true } })
  const page = await shop.visit()
  // Pages below the top one are `inert`, so this gives the name of the page that the customer can
  // use.
  const top = () => page.locator('[data-page]:not([inert])').getAttribute('data-page')
  const openPrizeDraw = () => page.getByRole('button', { name: environment.CAMPAIGN_NAME }).click()
  const login = page.getByLabel('E-mail, CPF ou CNPJ')
  const password = page.getByLabel('Senha', { exact: true })

  await openPrizeDraw()
  await login.fill('ana@torvale.sandbox')
  await login.press('Enter')
  await password.waitFor()
  // Going back from the password leads to the login step and not out of the sign-in, and what was
  // typed there must still be in the field.
  await page.goBack()
  expect(await login.inputValue()).toBe('ana@torvale.sandbox')
  await login.press('Enter')
  await password.fill('errada')
  await password.press('Enter')
  await page.getByText('Senha inválida.').waitFor()
  await password.fill('Oficina#2026')
  await password.press('Enter')
  await expect.poll(top).toBe('PrizeDrawPage')

  // after a start, it must open even before the customer's record has arrived
  const release = sandbox.hold('/cliente/v2/1001')
  await page.goto(shop.address)
  await openPrizeDraw()
  await release()
  await expect.poll(top).toBe('PrizeDrawPage')
  // The sign-out below should meet a phone that is already listed, so the test waits for this mark
  // before it leaves the app.
  await page.waitForFunction(() => localStorage.getItem('isDeviceListed') === 'yes')
  // Leaves the app, so that it isn't running during the sign-out and has to find out at its next
  // start.
  await page.goto('about:blank')

  const headers = { 'x-access-token': `Bearer ${environment.BEARER_TOKEN}` }
  await sandbox.fetch(new Request('https://aux.sandbox/login/1001/all', { method: 'DELETE', headers }))
  await page.goto(shop.address)
  await page.getByText('Sua conta foi desconectada').waitFor()
  await openPrizeDraw()
  await expect.poll(top).toBe('LoginPage')
})

test('if the code for the account doesn’t load, a signed-in customer isn’t treated as a guest, and sees their page once it loads', async () => {
  const page = await shop.visit('/pedidos')
  await page.getByRole('button', { name: 'Entrar' }).click()
  await signIn(page, 'ana@torvale.sandbox')
  await page.getByText('Pedido 9104216').waitFor()
  // Blocks the code only after the sign-in has worked, so the reload starts with a stored session
  // but can't load what handles it.
  await page.route('**/assets/session-*', route => route.abort())
  await page.reload()
  await page.getByText('Não foi possível carregar a sua conta').waitFor()
  // No reload follows: the page has to try again by itself and then show the order.
  await page.unroute('**/assets/session-*')
  await page.getByText('Pedido 9104216').waitFor()
})

test('a customer can sign in and out on the account page', async () => {
  const page = await shop.visit()
  await page.getByRole('button', { name: 'Minha conta' }).click()
  await page.getByRole('button', { name: 'Entrar ou criar conta' }).click()
  await signIn(page, 'bruno@torvale.sandbox')
  await page.getByText('Olá, BRUNO!').waitFor()
  await page.getByRole('button', { name: 'Sair' }).click()
  await page.getByText('Olá, seja bem vindo!').waitFor()
  // A sign-out that only changed the page's memory would be undone here.
  await page.reload()
  await page.getByText('Olá, seja bem vindo!').waitFor()
})

/*
 * Follows one favourite through a single long test: saved as a guest, kept after the sign-in,
 * copied to a new list, put in the cart, and its copy's list removed. Each step builds on the one
 * before. The lists are also read directly from the sandbox, so the test sees what was stored and
 * not just what the screen shows.
 */
import { expect, test } from 'vitest'
import { getFavoriteLists } from '#sandbox/favorites/lists'
import { openShop, signIn } from './shop'

const shop = openShop()
/**
 * The number under which the sandbox keeps the lists of the login used below.
 */
const bruno = 1003

test('a guest’s favourite is in their list after the sign-in and can be copied to others; a removed list is gone though its page is closed', async () => {
  const page = await shop.visit('/produto/1001')
  // Evaluated anew at each use, so it follows the taps. If several elements match, the last one in
  // the document counts.
  const top = page.locator('dialog[open], [data-page]:not([inert])').last()
  const button = (name: string | RegExp) => top.getByRole('button', { name, exact: true })
  await button('Adicionar aos favoritos').tap()
  await button('Fechar').tap()
  await button('Voltar').tap()
  await button('Favoritos').tap()
  await button('Entrar').tap()
  await signIn(page, 'bruno@torvale.sandbox')

  await page.locator('article img').waitFor()
  await button('Nova lista').tap()
  await page.getByLabel('Nome da lista').fill('Oficina')
  await button('Criar lista').tap()
  await button('Oficina').waitFor()
  await button('Lista de desejos').tap()
  await button(/^Opções de Furadeira/).tap()
  await button('Duplicar produto').tap()
  await page.getByRole('radio', { name: 'Oficina' }).check()
  await button('Atualizar').tap()
  await page.getByText('Produto duplicado com sucesso').waitFor()
  // One entry in both lists shows that the product was copied and not moved.
  expect(getFavoriteLists(bruno).map(({ name, entries }) => [name, entries.length])).toEqual([
    ['Lista de desejos', 1],
    ['Oficina', 1],
  ])

  await button('Ver todas as listas').tap()
  const secondList = top.getByRole('listitem').filter({ hasText: 'Oficina' })
  await button('Adicionar no carrinho').tap()
  await secondList.getByRole('button', { name: 'Adicionar lista no carrinho' }).tap()
  await button('Carrinho 1 produto').waitFor()
  await button('Remover Lista').tap()
  await secondList.getByRole('button', { name: 'Remover lista' }).tap()
  await button('Início').tap()
  // The removal may reach the sandbox after the page has been left, so the count is polled until
  // it falls from 2 to 1.
  await expect.poll(() => getFavoriteLists(bruno).length, { timeout: 5000 }).toBe(1)
})

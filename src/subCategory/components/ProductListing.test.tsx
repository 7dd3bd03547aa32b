/*
 * Renders the product listing against the sandbox service and checks what the customer can do with
 * it: go back step by step, retry after a failure and share as an affiliate. The first test
 * renders the whole page stack, because it needs real navigation; the others render the page
 * alone.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { resetAppAndCollectNotices, signIn } from '#/products/controllers/product/fixtures'
import { NavigatorStateKVO } from '#/routes/NavigatorStateKVO'
import { PageStack } from '#/routes/PageStack'
import { goBack, push, replaceAll, stack } from '#/routes/stack'
import { sandbox } from '#sandbox/index'
import { SubCategorieProductsPage } from '../pages/SubCategorieProductsPage'

const params = { categoryId: 1, subCategoryId: 18, title: 'Serras', slug: 'serras' }

// Puts the listing on top of another page, so that going back from it has somewhere to go.
beforeEach(() => {
  resetAppAndCollectNotices()
  scope.navigatorState = new NavigatorStateKVO()
  void replaceAll('CategoriesPage')
  void push('SubCategorieProductsPage', params)
})
afterEach(cleanup)

/**
 * Waits until at least one card is shown, so it also serves as the sign that the products have
 * loaded.
 */
const findCards = () => screen.findAllByRole('article')

test('going back first closes the filter panel, then the page; an expanded group is still expanded when the panel opens again', async () => {
  render(<PageStack />)
  await findCards()
  // Kept to tell later whether going back only closed the panel or left the page.
  const page = stack.top
  fireEvent.click(screen.getByRole('button', { name: 'Filtrar' }))
  const openAllGroups = async () => {
    for (const title of await screen.findAllByRole('button', { expanded: false })) fireEvent.click(title)
  }
  await openAllGroups()
  fireEvent.click(await screen.findByRole('checkbox', { name: 'Menor preço' }))
  // `getByRole` throws if nothing matches, so this line is a check: the title of the group now
  // names the chosen order.
  screen.getByRole('button', { name: 'Ordenar por Menor preço' })
  fireEvent.click((await screen.findAllByText('Ver mais'))[0]!)
  const waitUntilClosed = () => vi.waitFor(() => expect(screen.queryByText('FILTROS')).toBeNull())
  const panel = screen.getByRole('dialog')
  // Records at the moment of the event whether the panel is still in the document; a look
  // afterwards would be too late.
  const onClose = vi.fn(() => panel.isConnected)
  panel.addEventListener('close', onClose)
  goBack()
  await waitUntilClosed()
  // the browser only restores the focus if the panel is still in the document when it closes
  expect(onClose).toHaveReturnedWith(true)
  fireEvent.click(screen.getByRole('button', { name: 'Filtrar (filtro ativo)' }))
  await openAllGroups()
  // The list is still expanded although the panel was closed in between, since the controller
  // keeps the expanded groups.
  screen.getByText('Ver menos')
  goBack()
  await waitUntilClosed()
  expect(stack.top).toBe(page)
  goBack()
  expect(stack.top).not.toBe(page)
})

test('if the products cannot be loaded, a retry button replaces the skeleton and loads them', async () => {
  // Must come before the render, which starts the request.
  sandbox.drop('/marca/')
  render(<SubCategorieProductsPage {...params} />)
  const retry = await screen.findByRole('button', { name: 'RECARREGAR' })
  sandbox.heal()
  fireEvent.click(retry)
  await vi.waitFor(async () => expect(await findCards()).toHaveLength(20))
})

test('only an active affiliate can share the listing, and only while it has products; the link ends with their code', async () => {
  const share = vi.fn(async () => undefined)
  Object.assign(navigator, { share })
  render(<SubCategorieProductsPage {...params} />)
  await findCards()
  expect(screen.queryByText(/Compartilhe/)).toBeNull()
  // Removes the first page, so that the queries below find only the new one.
  cleanup()

  signIn({ codParceiroAfiliado: '98765' }).isAffiliate = true
  render(<SubCategorieProductsPage {...params} />)
  // Does not wait for the cards: the share bar is there while the products still load.
  fireEvent.click(screen.getByText(/Compartilhe/))
  expect(share).toHaveBeenCalledWith({ text: expect.stringMatching(/^https:.*\/subcategorias\/1\/18\/serras\/98765$/) })
  cleanup()

  // A 404 counts as an empty listing here, not as a failure with a retry button.
  sandbox.answer('/marca/', 404)
  render(<SubCategorieProductsPage {...params} />)
  await screen.findByText('Produtos nao encontrados :(')
  expect(screen.queryByText(/Compartilhe/)).toBeNull()
})

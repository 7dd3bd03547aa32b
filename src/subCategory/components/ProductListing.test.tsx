import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { signIn, startVisit } from '#/products/controllers/product/fixtures'
import { NavigatorStateKVO } from '#/routes/NavigatorStateKVO'
import { PageStack } from '#/routes/PageStack'
import { back, push, replaceAll, stack } from '#/routes/stack'
import { sandbox } from '#sandbox/index'
import { SubCategorieProductsPage } from '../pages/SubCategorieProductsPage'

const params = { categoryId: 1, subCategoryId: 18, title: 'Serras', slug: 'serras' }

beforeEach(() => {
  startVisit()
  scope.navigatorState = new NavigatorStateKVO()
  void replaceAll('CategoriesPage')
  void push('SubCategorieProductsPage', params)
})
afterEach(cleanup)

const cards = () => screen.findAllByRole('article')

test('the way back closes the filter panel first, then the page; the panel comes back as it was', async () => {
  render(<PageStack />)
  await cards()
  const page = stack.top
  fireEvent.click(screen.getByRole('button', { name: 'Filtrar' }))
  const unfold = async () => {
    for (const title of await screen.findAllByRole('button', { expanded: false })) fireEvent.click(title)
  }
  await unfold()
  fireEvent.click(await screen.findByRole('checkbox', { name: 'Menor preço' }))
  screen.getByRole('button', { name: 'Ordenar por Menor preço' })
  fireEvent.click((await screen.findAllByText('Ver mais'))[0]!)
  const isClosed = () => vi.waitFor(() => expect(screen.queryByText('FILTROS')).toBeNull())
  const panel = screen.getByRole('dialog')
  const closing = vi.fn(() => panel.isConnected)
  panel.addEventListener('close', closing)
  back()
  await isClosed()
  // the focus only finds back from a panel that is still there
  expect(closing).toHaveReturnedWith(true)
  fireEvent.click(screen.getByRole('button', { name: 'Filtrar (filtro ativo)' }))
  await unfold()
  screen.getByText('Ver menos')
  back()
  await isClosed()
  expect(stack.top).toBe(page)
  back()
  expect(stack.top).not.toBe(page)
})

test('no skeleton stays: without network the page offers a retry that brings the products', async () => {
  sandbox.drop('/marca/')
  render(<SubCategorieProductsPage {...params} />)
  const retry = await screen.findByRole('button', { name: 'RECARREGAR' })
  sandbox.heal()
  fireEvent.click(retry)
  await vi.waitFor(async () => expect(await cards()).toHaveLength(20))
})

test('only an active affiliate can share the listing, with a link that names them', async () => {
  const share = vi.fn(async () => undefined)
  Object.assign(navigator, { share })
  render(<SubCategorieProductsPage {...params} />)
  await cards()
  expect(screen.queryByText(/Compartilhe/)).toBeNull()
  cleanup()

  signIn({ codParceiroAfiliado: '98765' }).isAffiliate = true
  render(<SubCategorieProductsPage {...params} />)
  fireEvent.click(screen.getByText(/Compartilhe/))
  expect(share).toHaveBeenCalledWith({ text: expect.stringMatching(/^https:.*\/subcategorias\/1\/18\/serras\/98765$/) })
  cleanup()

  sandbox.answer('/marca/', 404)
  render(<SubCategorieProductsPage {...params} />)
  await screen.findByText('Produtos nao encontrados :(')
  expect(screen.queryByText(/Compartilhe/)).toBeNull()
})

import { beforeEach, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { ana, drill, line } from '#/checkout/controllers/fixtures'
import { snackbarMessage } from '#/core/OurSnackbar'
import { dialogs } from '#/routes/dialogs'
import { createList } from '#/user/controllers/favorites/createList'
import { FavoriteProductController } from '#/user/controllers/favorites/FavoriteProductController'
import { FavoritesController } from '#/user/controllers/favorites/FavoritesController'
import { UserController } from '#/user/controllers/UserController'
import { UserSqliteController } from '#/user/controllers/UserSqliteController'
import { addRemoveFavorite } from '#/user/repository/favorites'
import { LoginModelFavorite } from '#/user/repository/sqlite/LoginModelFavorite'
import { getFavoriteLists } from '#sandbox/favorites/lists'
import { sandbox } from '#sandbox/index'
import { FavoriteListsController } from './FavoriteListsController'
import { ListProductsController } from './ListProductsController'
import { SharedListController } from './SharedListController'
// fetched ahead: a busy machine would need longer for them than a test waits
import '#/core/components/WarningAlertDialog'
import '#/user/components/favorites/AddProductToFavoristeList'
import '#/user/components/favorites/ConfirmationAddToListAlertDialog'
import { sendGuestFavorites } from '#/user/controllers/favorites/guestFavorites'
import '#/user/components/favorites/CreateNewListAlertDialog'

const elisa = { ...ana, idClient: 1006 }
const held = (customer: number) => getFavoriteLists(customer).map(({ entries }) => entries.map(({ product }) => product))
const said = () => snackbarMessage.value?.text
const product = {
  ...{ productId: drill, title: 'Furadeira', categoryName: 'Elétricas' },
  ...{ listPrice: 300, interestFreeSalePrice: 250, value: 230 },
}

beforeEach(() => {
  localStorage.clear()
  Data.favorites = []
  scope.userController = new UserController()
  scope.favoritesController = new FavoritesController()
  scope.checkoutController = new CheckoutController()
  dialogs.set([])
  snackbarMessage.value = undefined
  for (const list of getFavoriteLists(ana.idClient)) list.entries = []
})

async function heartOf(user = ana) {
  scope.userController.user = user
  const heart = new FavoriteProductController(product)
  await vi.waitFor(() => expect(heart.isFavorite).toBeDefined())
  return heart
}

test('a tap on the heart shows at once, and is put back with a word when the service refuses', async () => {
  const heart = await heartOf()
  sandbox.answer('POST https://favorites.sandbox/favoritos', 500)
  const shown = new Set<boolean | undefined>()
  heart.addListener(() => shown.add(heart.isFavorite))
  await heart.toggle()
  expect([...shown]).toEqual([false, true])
  expect([heart.isFavorite, said()]).toEqual([false, 'Falha ao adicionar ao favorito'])
})

test('a heart whose answer is lost tells what the lists hold', async () => {
  const heart = await heartOf()
  sandbox.lose('POST https://favorites.sandbox/favoritos')
  await heart.toggle()
  expect(heart.isFavorite).toBe(true)
  expect(held(ana.idClient)).toEqual([[drill]])
})

test('a change that was lost is not done because the service then tells of no list', async () => {
  sandbox.drop('POST https://favorites.sandbox/favoritos')
  sandbox.answer('/favoritos/listas', 404)
  const entry = { codProduto: drill, precoTabela: 300, precoVenda: 250, precoBoleto: 230 }
  expect(await addRemoveFavorite({ codCliente: ana.idClient, codLista: [1], ...entry })).toBe(false)
})

test('whoever has several lists chooses at once', async () => {
  const heart = await heartOf(elisa)
  await vi.waitFor(() => expect(scope.favoritesController!.listsCount).toBeGreaterThan(1))
  sandbox.hold('/favoritos/listas/cliente/')
  void heart.toggle()
  await vi.waitFor(() => expect(dialogs.list).toHaveLength(1))
})

test('a new list whose answer is lost is there once', async () => {
  scope.userController.user = ana
  const before = getFavoriteLists(ana.idClient).length
  const created = createList([], 'Salvar')
  await vi.waitFor(() => expect(dialogs.list).toHaveLength(1))
  const { params, close } = dialogs.list[0]!
  sandbox.lose('POST https://favorites.sandbox/favoritos/listas')
  const { onConfirm } = params as { onConfirm: (name: string, isPublic: boolean) => Promise<boolean> }
  sandbox.answer('/listas/cliente/', 500)
  const isSaved = onConfirm('Marcenaria', true)
  await vi.waitFor(() => expect(dialogs.list).toHaveLength(2))
  dialogs.list[1]!.close()
  expect(await isSaved).toBe(false)
  sandbox.heal()
  expect(await onConfirm('Marcenaria', true)).toBe(true)
  close()
  expect(await created).toMatchObject({ nameList: 'Marcenaria' })
  expect(getFavoriteLists(ana.idClient)).toHaveLength(before + 1)
})

test('a list that was made private on another phone stays so when it gets a new name here', async () => {
  scope.userController.user = elisa
  const kept = getFavoriteLists(elisa.idClient).find(({ code }) => code === 92)!
  const controller = new ListProductsController({ idList: 92, nameList: kept.name, public: true, defaultList: false })
  const renamed = controller.renameList()
  await vi.waitFor(() => expect(dialogs.list).toHaveLength(1))
  kept.isPublic = false
  const { params, close } = dialogs.list[0]!
  const { onConfirm } = params as { onConfirm: (name: string, isPublic: boolean) => Promise<boolean> }
  await onConfirm('Oficina nova', true)
  // typed back after a try that may have been heard
  const { nameList } = controller.list
  await onConfirm(nameList, true)
  expect(kept.name).toBe(nameList)
  await onConfirm('Oficina nova', true)
  close()
  await renamed
  expect(kept).toMatchObject({ name: 'Oficina nova', isPublic: false })
  expect(controller.list).toMatchObject({ nameList: 'Oficina nova', public: false })
})

test('what leaves a list makes no later product be skipped, and what can’t leave stays', async () => {
  scope.userController.user = elisa
  const list = { idList: 88, nameList: 'Minha oficina', public: true, defaultList: false }
  const controller = new ListProductsController(list)
  await vi.waitFor(() => expect(controller.products).toHaveLength(20))
  const codes = getFavoriteLists(elisa.idClient)
    .find(({ code }) => code === 88)!
    .entries.map(({ id }) => id)

  controller.checkOptionProductFavorite('remove')
  for (const entry of controller.products!.slice(0, 3)) controller.checkProducts(entry)
  sandbox.answer(`/favoritos/${codes[1]}`, 500)
  await controller.confirmSelection()
  expect(said()).toBe('Alguns produtos não foram removidos')
  await controller.loadMore()
  await controller.loadMore()
  const left = codes.filter((_, i) => i !== 0 && i !== 2)
  const shown = () => controller.products!.map(({ codItem }) => codItem)
  expect(shown()).toEqual(left)
  await controller.load()
  expect(shown()).toEqual(left)
})

test('the owner of a shared list may change it though their data come late; a stranger never', async () => {
  const { userController } = scope
  userController.isLoading = true
  const list = new SharedListController(88)
  await vi.waitFor(() => expect(list.sharedList).toBeDefined())
  expect(list.isOwner).toBe(false)
  userController.user = elisa
  userController.notifyListeners()
  await vi.waitFor(() => expect(list.isOwner).toBe(true))
  sandbox.answer('/listas/cliente/', 500)
  await list.reloadList()
  expect(list.isOwner).toBe(true)
  sandbox.heal()
  userController.user = ana
  await list.reloadList()
  await vi.waitFor(() => expect(list.isOwner).toBe(false))
})

test('what a guest has brought along shows as soon as it is in a list', async () => {
  scope.userController.user = ana
  await new UserSqliteController().saveFavoriteSqLite(LoginModelFavorite.of(drill, 300, 250, 230))
  const lists = new FavoriteListsController(ana.idClient)
  const preview = () => lists.previews.get(lists.favoriteLists[0]?.idList ?? 0)?.products.length
  await vi.waitFor(() => expect(preview()).toBe(0))
  await sendGuestFavorites(ana.idClient)
  await vi.waitFor(() => expect(preview()).toBe(1))
})

test('what a guest has brought along and then removes is not handed over at the next start', async () => {
  const phone = new UserSqliteController()
  await phone.saveFavoriteSqLite(LoginModelFavorite.of(drill, 300, 250, 230))
  await phone.getFavoriteSqLite()
  const bruno = { ...ana, idClient: 1003 }
  sandbox.answer('/adicao-em-massa', 500)
  await sendGuestFavorites(bruno.idClient)
  const heart = await heartOf(bruno)
  expect(heart.isFavorite).toBe(true)
  await heart.toggle()
  await phone.getFavoriteSqLite()
  expect(Data.favorites).toEqual([])
})

test('a guest who comes after a customer keeps their hearts, however late the service has taken those of the customer', async () => {
  const phone = new UserSqliteController()
  await phone.saveFavoriteSqLite(LoginModelFavorite.of(drill, 300, 250, 230))
  scope.userController.user = ana
  const release = sandbox.hold('/adicao-em-massa')
  const isDone = sendGuestFavorites(ana.idClient)
  await vi.waitFor(() => expect(held(ana.idClient).flat()).toEqual([drill]))
  scope.userController.user = undefined
  await phone.saveFavoriteSqLite(LoginModelFavorite.of(1009, 5, 5, 5))
  await release()
  await isDone
  await phone.getFavoriteSqLite()
  expect(Data.favorites.map(({ codProduto }) => codProduto)).toContain(1009)
})

test('a heart that the service still lacks shows after a start too, when the phone tells of it last', async () => {
  await new UserSqliteController().saveFavoriteSqLite(LoginModelFavorite.of(drill, 300, 250, 230))
  const heart = await heartOf()
  expect(heart.isFavorite).toBe(false)
  sandbox.drop('/adicao-em-massa')
  await sendGuestFavorites(ana.idClient)
  expect(heart.isFavorite).toBe(true)
})

test('only what is in stock comes into the cart, under the codes of the list', async () => {
  scope.userController.user = elisa
  const lists = new FavoriteListsController(elisa.idClient)
  await vi.waitFor(() => expect(lists.favoriteLists).not.toHaveLength(0))
  const [first, , soldOut] = lists.favoriteLists
  await lists.addCart(soldOut!)
  expect(said()).toBe('Não há produtos para adicionar no carrinho')
  await scope.checkoutController.addProductToCart({ ...line(drill, 2) })
  await lists.addCart(first!)
  expect(said()).toBe('Lista adicionada')
  expect(scope.checkoutController.cartProducts.map(each => [each.idProduct, each.quantity])).toEqual([
    [drill, 2],
    [1010, 1],
  ])
})

test('a list that comes after its customer has gone reaches nobody else’s cart', async () => {
  scope.userController.user = elisa
  const lists = new FavoriteListsController(elisa.idClient)
  await vi.waitFor(() => expect(lists.favoriteLists).not.toHaveLength(0))
  const release = sandbox.hold('rpp=1000')
  const isDone = lists.addCart(lists.favoriteLists[0]!)
  scope.userController.user = ana
  await release()
  await isDone
  expect(scope.checkoutController.cartProducts).toEqual([])
})

test('a list comes back when its removal is undone or fails, and else goes though its page is left', async () => {
  scope.userController.user = elisa
  const lists = new FavoriteListsController(elisa.idClient)
  await vi.waitFor(() => expect(lists.favoriteLists).not.toHaveLength(0))
  const list = lists.favoriteLists.find(({ nameList }) => nameList === 'Para depois')!
  const isShown = () => lists.favoriteLists.includes(list)
  const isThere = () => getFavoriteLists(elisa.idClient).some(({ code }) => code === list.idList)

  lists.deleteListWithUndo(list)
  expect(isShown()).toBe(false)
  snackbarMessage.value!.action!.run()
  expect(isShown()).toBe(true)

  sandbox.drop(`/favoritos/listas/${list.idList}`)
  lists.deleteListWithUndo(list)
  dispatchEvent(new Event('pagehide'))
  await vi.waitFor(() => expect(said()).toBe('Falha ao remover lista'))
  await vi.waitFor(() => expect(isShown()).toBe(true))

  sandbox.heal()
  lists.deleteListWithUndo(list)
  lists.dispose()
  dispatchEvent(new Event('pagehide'))
  await vi.waitFor(() => expect(isThere()).toBe(false))
})

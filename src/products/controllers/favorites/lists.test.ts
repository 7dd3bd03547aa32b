/*
 * Runs the hearts, lists, dialogs and guest favourites of a customer against a sandbox service,
 * and compares what the app shows with what that service has stored. Tests disturb chosen
 * requests: `answer` replaces the reply, `drop` stops the request from taking effect, `lose` lets
 * it take effect without a reply, `hold` delays it, and `heal` ends such faults. Controllers start
 * loading when they are built and give no promise for it, so tests poll with `vi.waitFor`. The
 * signed-in customer, the cart, the open dialogs and the notice are shared state, which is set
 * afresh before a test starts.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { ana, drill, line } from '#/checkout/controllers/fixtures'
import { snackbarMessage } from '#/core/OurSnackbar'
import { dialogs } from '#/routes/dialogs'
import { createListInDialog } from '#/user/controllers/favorites/createListInDialog'
import { FavoriteProductController } from '#/user/controllers/favorites/FavoriteProductController'
import { FavoritesController } from '#/user/controllers/favorites/FavoritesController'
import { UserController } from '#/user/controllers/UserController'
import { UserSqliteController } from '#/user/controllers/UserSqliteController'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { addFavoriteList, addRemoveFavorite, deleteFavoriteList, fetchFavoritesListClient } from '#/user/repository/favorites'
import { LoginModelFavorite } from '#/user/repository/sqlite/LoginModelFavorite'
import { getFavoriteLists } from '#sandbox/favorites/lists'
import { sandbox } from '#sandbox/index'
import { FavoriteListsController } from './FavoriteListsController'
import { ListProductsController } from './ListProductsController'
import { SharedListController } from './SharedListController'
// Import the dialogs in advance: on a busy machine, loading them would take longer than a test waits.
import '#/core/components/WarningAlertDialog'
import '#/user/components/favorites/AddProductToFavoristeList'
import '#/user/components/favorites/ConfirmationAddToListAlertDialog'
import { sendGuestFavorites } from '#/user/controllers/favorites/guestFavorites'
import '#/user/components/favorites/CreateNewListAlertDialog'

/**
 * The setup below empties the lists of `ana` only, so a change that a test makes to the lists of
 * this customer isn't undone there.
 */
const elisa = { ...ana, idClient: 1006 }
/** The products in each list of a customer, as the service has them. */
const getSavedProducts = (customer: number) =>
  getFavoriteLists(customer).map(({ entries }) => entries.map(({ product }) => product))
/**
 * Undefined when no notice is shown. The setup clears the last one, so that a notice from an
 * earlier test can't satisfy an expectation.
 */
const getNotice = () => snackbarMessage.value?.text
const product = {
  ...{ productId: drill, title: 'Furadeira', categoryName: 'Elétricas' },
  ...{ listPrice: 300, interestFreeSalePrice: 250, value: 230 },
}

// New controllers keep the lists, the cart and the customer of one test out of the next.
// `Data.favorites` and the storage have to go too, because guest favourites would otherwise fill a
// heart.
beforeEach(() => {
  localStorage.clear()
  Data.favorites = []
  scope.userController = new UserController()
  scope.favoritesController = new FavoritesController()
  scope.checkoutController = new CheckoutController()
  dialogs.setOpenDialogs([])
  snackbarMessage.value = undefined
  // The list itself stays and just its products go, so `[[drill]]` in a test means one list with
  // one product.
  for (const list of getFavoriteLists(ana.idClient)) list.entries = []
})

/** Signs a customer in, and returns the heart button of a product. */
async function loadHeart(user = ana) {
  // The customer is set before the heart is built, because the heart starts to look for its
  // product at once.
  scope.userController.user = user
  const heart = new FavoriteProductController(product)
  // Undefined means that the heart doesn't know yet. Waiting for a defined value accepts false as
  // an answer too.
  await vi.waitFor(() => expect(heart.isFavorite).toBeDefined())
  return heart
}

test('a tap fills the heart at once; if the service refuses, it is emptied again and a notice appears', async () => {
  const heart = await loadHeart()
  sandbox.answer('POST https://favorites.sandbox/favoritos', 500)
  // A set keeps the order of first appearance and drops repeats. The states false, true, false
  // therefore leave [false, true], and the return to false needs the separate check at the end.
  const shownStates = new Set<boolean | undefined>()
  heart.addListener(() => shownStates.add(heart.isFavorite))
  await heart.toggleFavorite()
  expect([...shownStates]).toEqual([false, true])
  expect([heart.isFavorite, getNotice()]).toEqual([false, 'Falha ao adicionar ao favorito'])
})

// The service has stored the product although no answer came, so a heart that took silence for a
// failure would be wrong here.
test('if the answer gets lost, the heart shows whether the product is in a list', async () => {
  const heart = await loadHeart()
  sandbox.lose('POST https://favorites.sandbox/favoritos')
  await heart.toggleFavorite()
  expect(heart.isFavorite).toBe(true)
  expect(getSavedProducts(ana.idClient)).toEqual([[drill]])
})

// The request is dropped, so nothing was added. A 404 for the lists gives no proof of the
// opposite, and the result has to be false.
test('a lost change doesn’t count as done if the service then finds no lists', async () => {
  sandbox.drop('POST https://favorites.sandbox/favoritos')
  sandbox.answer('/favoritos/listas', 404)
  const entry = { codProduto: drill, precoTabela: 300, precoVenda: 250, precoBoleto: 230 }
  expect(await addRemoveFavorite({ codCliente: ana.idClient, codLista: [1], ...entry })).toBe(false)
})

test('a customer with several lists chooses one without waiting for the service', async () => {
  const heart = await loadHeart(elisa)
  // The number of lists has to be known before the next request for them is held, or the heart
  // would have nothing to decide by.
  await vi.waitFor(() => expect(scope.favoritesController!.listsCount).toBeGreaterThan(1))
  // This is not released during the test, so the dialog can open only if the tap doesn't wait for
  // the lists.
  sandbox.hold('/favoritos/listas/cliente/')
  void heart.toggleFavorite()
  await vi.waitFor(() => expect(dialogs.list).toHaveLength(1))
})

test('a heart asks which list to use until the second one is really removed, and then uses the only one left', async () => {
  const davi = { ...ana, idClient: 1005 }
  await addFavoriteList(davi.idClient, 'Oficina', true)
  const heart = await loadHeart(davi)
  const lists = new FavoriteListsController(davi.idClient)
  await vi.waitFor(() => expect(lists.favoriteLists).toHaveLength(2))
  const removeSecondList = () => {
    lists.deleteListWithUndo(lists.favoriteLists.find(({ defaultList }) => !defaultList)!)
    // A removal waits while it can be undone. Hiding the page ends that wait, so the request goes
    // out now.
    dispatchEvent(new Event('pagehide'))
  }

  // The DELETE has no effect, so the customer still has two lists and the heart has to go on
  // asking.
  sandbox.drop('DELETE')
  removeSecondList()
  await vi.waitFor(() => expect(getNotice()).toBe('Falha ao remover lista'))
  const isDone = heart.toggleFavorite()
  await vi.waitFor(() => expect(dialogs.list).toHaveLength(1))
  // Closing the dialog without a choice ends the tap, and both lists stay empty.
  dialogs.list[0]!.close()
  await isDone
  expect(getSavedProducts(davi.idClient)).toEqual([[], []])

  sandbox.heal()
  removeSecondList()
  // `favoriteLists` leaves the list out as soon as the removal begins, so the wait is on `value`
  // instead.
  await vi.waitFor(() => expect(lists.value).toHaveLength(1))
  void heart.toggleFavorite()
  // One list is left, so the product goes into it without a choice in a dialog.
  await vi.waitFor(() => expect(getSavedProducts(davi.idClient)).toEqual([[drill]]))
})

/** Opens the dialog for a new list. `save` returns whether the list was created. */
async function openNewListDialog(lists: FavoritesListModel[]) {
  // Not awaited here, because the dialog has to be confirmed and closed first.
  const creation = createListInDialog(lists, 'Salvar')
  await vi.waitFor(() => expect(dialogs.list).toHaveLength(1))
  const [dialog] = dialogs.list
  const { onConfirm } = dialog!.params as { onConfirm: (name: string, isPublic: boolean) => Promise<boolean> }
  // `creation` travels inside an object on purpose. If an async function returned the promise
  // itself, its caller would wait for the end of the dialog and could never press the button.
  return { creation, save: () => onConfirm('Marcenaria', true), close: dialog!.close }
}

test('if the answer to a new list gets lost, a second try doesn’t create another one', async () => {
  scope.userController.user = ana
  // These are the lists from before the creation. Whatever the service has beyond them later can
  // be recognised as the new one.
  const { value: lists } = await fetchFavoritesListClient(ana.idClient)
  const { creation, save, close } = await openNewListDialog(lists!)
  // The list is created but the answer is lost, and the 500 below also blocks the look-up that
  // could reveal it. The first try therefore has to report a failure.
  sandbox.lose('POST https://favorites.sandbox/favoritos/listas')
  sandbox.answer('/listas/cliente/', 500)
  expect(await save()).toBe(false)
  sandbox.heal()
  sandbox.answer('/listas/cliente/', 404, {}) // this customer has a list, so this is no answer
  expect(await save()).toBe(false)
  // Two tries have failed by now, yet there is just one list more than at the start: the second
  // try didn't send another creation while the outcome of the first was unknown.
  expect(getFavoriteLists(ana.idClient)).toHaveLength(lists!.length + 1)
  sandbox.heal()
  // The look-up works again, so this try finds the list that the first one created and takes it as
  // its own. The count at the end is still one more than before.
  expect(await save()).toBe(true)
  close()
  expect(await creation).toMatchObject({ nameList: 'Marcenaria' })
  expect(getFavoriteLists(ana.idClient)).toHaveLength(lists!.length + 1)
})

// Both answers mean that the customer has no lists. For someone who really has none, they must not
// block a new try as the 404 does in the test above.
test.each([
  ['an empty list', 200, { results: [] }],
  ['"not found"', 404, {}],
])(
  'a customer without any list can create one after a failed try, and remove it again: the service answers %s',
  async (_, status, body) => {
    const clara = { ...ana, idClient: 1004 }
    scope.userController.user = clara
    const { creation, save, close } = await openNewListDialog([])
    sandbox.answer('/listas/cliente/', status, body)
    sandbox.drop('POST')
    expect(await save()).toBe(false)
    sandbox.heal()
    // `heal` has ended this answer together with the dropped POST, so it has to be set again.
    sandbox.answer('/listas/cliente/', status, body)
    expect(await save()).toBe(true)
    close()
    const list = await creation
    // The list is gone but the answer is lost, and the look-up still reports no lists.
    // `hasOtherLists: false` says that this is to be expected after the removal, so it counts as
    // proof.
    sandbox.lose('DELETE')
    expect(await deleteFavoriteList(list!.idList, clara.idClient, { hasOtherLists: false })).toBe(true)
  },
)

test('a list that another phone has made private stays private when it is renamed here', async () => {
  scope.userController.user = elisa
  // This is the sandbox's own record, not a copy. Changing it below acts like a change from
  // another phone, and later saves show up in it.
  const savedList = getFavoriteLists(elisa.idClient).find(({ code }) => code === 92)!
  const controller = new ListProductsController({ idList: 92, nameList: savedList.name, public: true, defaultList: false })
  const renaming = controller.renameList()
  await vi.waitFor(() => expect(dialogs.list).toHaveLength(1))
  savedList.isPublic = false
  const { params, close } = dialogs.list[0]!
  const { onConfirm } = params as { onConfirm: (name: string, isPublic: boolean) => Promise<boolean> }
  // The dialog was opened with true and still says true, so the customer hasn't touched the
  // visibility. If it were sent along, the private list would become public again.
  await onConfirm('Oficina nova', true)
  // The customer types the old name again. It must be sent too, because the service may have saved the new one.
  const { nameList } = controller.list
  await onConfirm(nameList, true)
  expect(savedList.name).toBe(nameList)
  await onConfirm('Oficina nova', true)
  close()
  await renaming
  expect(savedList).toMatchObject({ name: 'Oficina nova', isPublic: false })
  // The visibility comes from what the service saved, not from the value that the dialog passed.
  expect(controller.list).toMatchObject({ nameList: 'Oficina nova', public: false })
})

test('after a removal no later product is skipped, and a product that couldn’t be removed stays', async () => {
  scope.userController.user = elisa
  const list = { idList: 88, nameList: 'Minha oficina', public: true, defaultList: false }
  const controller = new ListProductsController(list)
  await vi.waitFor(() => expect(controller.products).toHaveLength(20))
  // The codes are taken before the removal, in the order of the service, as the measure for what
  // has to remain.
  const savedCodes = getFavoriteLists(elisa.idClient)
    .find(({ code }) => code === 88)!
    .entries.map(({ id }) => id)

  controller.checkOptionProductFavorite('remove')
  for (const entry of controller.products!.slice(0, 3)) controller.checkProducts(entry)
  // Three products are selected and the second is refused, so the first and the third go while the
  // second stays.
  sandbox.answer(`/favoritos/${savedCodes[1]}`, 500)
  await controller.removeOrAddSelected()
  expect(getNotice()).toBe('Alguns produtos não foram removidos')
  // Two removals move the later products up by two: the 21st is now the 19th. A second page that
  // began at position 21 would skip the former 21st and 22nd.
  await controller.loadMore()
  await controller.loadMore()
  // Indexes 0 and 2 were removed. Index 1 is the refused product.
  const remainingCodes = savedCodes.filter((_, i) => i !== 0 && i !== 2)
  const getShownCodes = () => controller.products!.map(({ codItem }) => codItem)
  expect(getShownCodes()).toEqual(remainingCodes)
  // Loading afresh has to give the same products as the list that was corrected on the spot.
  await controller.load()
  expect(getShownCodes()).toEqual(remainingCodes)
})

test('a removal without an answer doesn’t count as done because the next customer’s lists lack the product', async () => {
  scope.userController.user = elisa
  const controller = new ListProductsController({ idList: 88, nameList: 'Minha oficina', public: true, defaultList: false })
  await vi.waitFor(() => expect(controller.products).toHaveLength(20))
  const [product] = controller.products!
  controller.checkOptionProductFavorite('remove')
  controller.checkProducts(product!)
  sandbox.drop(`/favoritos/${product!.codItem}`)
  // Not awaited yet, because the customer has to change while the removal is still under way.
  const removing = controller.removeOrAddSelected()
  // The lists of `ana` are empty, so a check against them would find the product missing and
  // wrongly take it for removed.
  scope.userController.user = ana
  await removing
  expect(getNotice()).toBe('Alguns produtos não foram removidos')
  expect(controller.products).toContain(product)
})

test('while a gateway answers 404 for the service, neither a product nor a whole list counts as removed', async () => {
  scope.userController.user = elisa
  const lists = new FavoriteListsController(elisa.idClient)
  await vi.waitFor(() => expect(lists.favoriteLists).not.toHaveLength(0))
  const list = lists.favoriteLists.find(({ idList }) => idList === 88)!
  const controller = new ListProductsController(list)
  await vi.waitFor(() => expect(controller.products).toHaveLength(20))
  const [product] = controller.products!
  // Matches the whole host, so the removal and any look-up that follows get the 404. It comes
  // after the loading, which needs real answers.
  sandbox.answer('favorites.sandbox', 404, {})

  controller.checkOptionProductFavorite('remove')
  controller.checkProducts(product!)
  await controller.removeOrAddSelected()
  expect(getNotice()).toBe('Alguns produtos não foram removidos')
  expect(controller.products).toContain(product)

  // The first round leaves the 404 as the answer to the DELETE itself. The second drops the
  // DELETE, so just a look-up could tell the outcome, and that gets the 404.
  for (const loseRequest of [() => undefined, () => sandbox.drop('DELETE')]) {
    loseRequest()
    lists.deleteListWithUndo(list)
    dispatchEvent(new Event('pagehide'))
    await vi.waitFor(() => expect(getNotice()).toBe('Falha ao remover lista'))
    // `toContain` compares by identity, so the very same list object has to be back.
    expect(lists.favoriteLists).toContain(list)
  }
})

test('only the owner may change a shared list, also if their record is loaded after it', async () => {
  const { userController } = scope
  // Stands for an app start at which the list arrives before the customer's record. Until the
  // customer is known, nobody counts as the owner.
  userController.isLoading = true
  const list = new SharedListController(88)
  await vi.waitFor(() => expect(list.sharedList).toBeDefined())
  expect(list.isOwner).toBe(false)
  userController.user = elisa
  // Assigning the field tells nobody, so the listeners are called by hand.
  userController.notifyListeners()
  await vi.waitFor(() => expect(list.isOwner).toBe(true))
  // A failed look-up of the customer's lists says nothing about ownership, so the owner keeps it.
  sandbox.answer('/listas/cliente/', 500)
  await list.reloadList()
  expect(list.isOwner).toBe(true)
  sandbox.heal()
  userController.user = ana
  await list.reloadList()
  await vi.waitFor(() => expect(list.isOwner).toBe(false))
})

test('a guest’s favourites appear in a list as soon as the service has them', async () => {
  scope.userController.user = ana
  await new UserSqliteController().saveFavoriteSqLite(LoginModelFavorite.of(drill, 300, 250, 230))
  const lists = new FavoriteListsController(ana.idClient)
  // Undefined as long as there is no preview, which differs from a preview with 0 products. The
  // first wait thus can't pass before the list has loaded.
  const countPreviewProducts = () => lists.previews.get(lists.favoriteLists[0]?.idList ?? 0)?.products.length
  await vi.waitFor(() => expect(countPreviewProducts()).toBe(0))
  // The test asks for no reload, so the preview has to go from 0 to 1 on its own.
  await sendGuestFavorites(ana.idClient)
  await vi.waitFor(() => expect(countPreviewProducts()).toBe(1))
})

test('a favourite that a guest marked, and then removed after signing in, isn’t added at the next start', async () => {
  const phone = new UserSqliteController()
  await phone.saveFavoriteSqLite(LoginModelFavorite.of(drill, 300, 250, 230))
  await phone.getFavoriteSqLite()
  const bruno = { ...ana, idClient: 1003 }
  // The service refuses the favourites, so they stay on the phone, and the heart below is filled
  // from there.
  sandbox.answer('/adicao-em-massa', 500)
  await sendGuestFavorites(bruno.idClient)
  const heart = await loadHeart(bruno)
  expect(heart.isFavorite).toBe(true)
  await heart.toggleFavorite()
  // Reads the database again, so that the check covers what is stored and not just what is in
  // memory.
  await phone.getFavoriteSqLite()
  expect(Data.favorites).toEqual([])
})

test('a guest keeps their favourites, also if the service answers late to those of the customer before', async () => {
  const phone = new UserSqliteController()
  await phone.saveFavoriteSqLite(LoginModelFavorite.of(drill, 300, 250, 230))
  scope.userController.user = ana
  // The service still processes the request and only its answer waits, which is why the product
  // can be seen there before `release`.
  const release = sandbox.hold('/adicao-em-massa')
  const isDone = sendGuestFavorites(ana.idClient)
  await vi.waitFor(() => expect(getSavedProducts(ana.idClient).flat()).toEqual([drill]))
  scope.userController.user = undefined
  // Marked after the favourites were sent but before their answer. Clearing the whole store when
  // the answer arrives would lose product 1009.
  await phone.saveFavoriteSqLite(LoginModelFavorite.of(1009, 5, 5, 5))
  await release()
  await isDone
  await phone.getFavoriteSqLite()
  expect(Data.favorites.map(({ codProduto }) => codProduto)).toContain(1009)
})

test('the heart of a favourite that only the phone knows is filled once the phone’s database is read', async () => {
  await new UserSqliteController().saveFavoriteSqLite(LoginModelFavorite.of(drill, 300, 250, 230))
  const heart = await loadHeart()
  // The phone has the favourite, but its database hasn't been read yet and `Data.favorites` is
  // empty.
  expect(heart.isFavorite).toBe(false)
  // Nothing reaches the service, so the filled heart can come only from the phone.
  sandbox.drop('/adicao-em-massa')
  await sendGuestFavorites(ana.idClient)
  expect(heart.isFavorite).toBe(true)
})

test('only the products of a list that are in stock are added to the cart', async () => {
  scope.userController.user = elisa
  const lists = new FavoriteListsController(elisa.idClient)
  await vi.waitFor(() => expect(lists.favoriteLists).not.toHaveLength(0))
  // The middle list is skipped. The third has no product in stock, so nothing is left to add.
  const [first, , soldOut] = lists.favoriteLists
  await lists.addCart(soldOut!)
  expect(getNotice()).toBe('Não há produtos para adicionar no carrinho')
  await scope.checkoutController.addProductToCart({ ...line(drill, 2) })
  await lists.addCart(first!)
  expect(getNotice()).toBe('Lista adicionada')
  // The drill keeps the quantity of 2 that it had in the cart, and the list brings product 1010
  // once.
  expect(scope.checkoutController.cartProducts.map(({ idProduct, quantity }) => [idProduct, quantity])).toEqual([
    [drill, 2],
    [1010, 1],
  ])
})

test('a list that arrives after its customer has signed out isn’t added to the cart of the next one', async () => {
  scope.userController.user = elisa
  const lists = new FavoriteListsController(elisa.idClient)
  await vi.waitFor(() => expect(lists.favoriteLists).not.toHaveLength(0))
  // Holds the request for the products of the list, so that the customer can change before they
  // arrive.
  const release = sandbox.hold('rpp=1000')
  const isDone = lists.addCart(lists.favoriteLists[0]!)
  scope.userController.user = ana
  await release()
  await isDone
  expect(scope.checkoutController.cartProducts).toEqual([])
})

test('a list reappears if its removal is undone or fails; otherwise it is removed, even if its page has closed', async () => {
  scope.userController.user = elisa
  const lists = new FavoriteListsController(elisa.idClient)
  await vi.waitFor(() => expect(lists.favoriteLists).not.toHaveLength(0))
  const list = lists.favoriteLists.find(({ nameList }) => nameList === 'Para depois')!
  // Compares the object itself, so undoing has to bring back the same list.
  const isShown = () => lists.favoriteLists.includes(list)
  const isSaved = () => getFavoriteLists(elisa.idClient).some(({ code }) => code === list.idList)

  lists.deleteListWithUndo(list)
  expect(isShown()).toBe(false)
  // The action of the notice is the undo. No request has been sent by then, so the list just
  // reappears.
  snackbarMessage.value!.action!.run()
  expect(isShown()).toBe(true)

  sandbox.drop(`/favoritos/listas/${list.idList}`)
  lists.deleteListWithUndo(list)
  dispatchEvent(new Event('pagehide'))
  await vi.waitFor(() => expect(getNotice()).toBe('Falha ao remover lista'))
  await vi.waitFor(() => expect(isShown()).toBe(true))

  sandbox.heal()
  lists.deleteListWithUndo(list)
  // The controller goes before the request is sent. A removal that ended with its page would leave
  // the list on the service.
  lists.dispose()
  dispatchEvent(new Event('pagehide'))
  await vi.waitFor(() => expect(isSaved()).toBe(false))
})

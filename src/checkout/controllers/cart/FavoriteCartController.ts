import { scope } from '#/appConfig/scope'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { openDialog } from '#/routes/dialogs'
import { push } from '#/routes/stack'
import { chooseAndSaveLists } from '#/user/controllers/favorites/chooseAndSaveLists'
import { showWarning } from '#/user/controllers/favorites/createListInDialog'
import { getFavoritesController } from '#/user/controllers/favorites/FavoritesController'
import { openFavorites } from '#/user/controllers/favorites/openFavorites'

type Items = ItensProductResumeOrderModel[]

/** Saves all products of the cart as favourites: for a customer in lists of their choice, for a guest on the phone. */
export class FavoriteCartController extends ChangeNotifier {
  isSaving = false

  saveAsFavorites = (products: Items) =>
    this.runWithFlag('isSaving', async () => {
      const customer = await scope.userController.waitForCustomer()
      return customer ? this.#saveInListsOfCustomer(products) : this.#saveFavoritesOnPhone(products)
    })

  async #saveFavoritesOnPhone(products: Items) {
    const isSaved = await getFavoritesController().saveFavoriteCartSqLite(products)
    if (!isSaved) return showWarning('Falha ao adicionar aos favoritos.')
    // The dialog's button opens the favourites but leaves the dialog open. This is intended: the customer sees the dialog again
    // when they come back, and can continue shopping.
    return showAddedToFavoritesDialog('Produto adicionado aos favoritos.', openFavorites)
  }

  async #saveInListsOfCustomer(products: Items) {
    const successText = await chooseListsAndAddProducts(products)
    if (successText === undefined) return // the products weren't added
    return showAddedToFavoritesDialog(successText, closeDialog => {
      closeDialog()
      openChosenListOrOverview()
    })
  }
}

/** Returns the text that confirms the change. Undefined if the products weren't added. */
async function chooseListsAndAddProducts(products: Items) {
  const favorites = getFavoritesController()
  // The dialog opens while the lists are loading. If `count` is 0 in the end, it closes itself and shows `failure` as a notice.
  const expectedLists = {
    count: favorites.getFavoriteListCart(), // loads the lists, and resolves to their number
    failure: `Falha ao adicionar ${products.length === 1 ? 'produto' : 'produtos'} para o favorito`,
  }
  let successText = '' // `chooseAndSaveLists` doesn't return this text, so `addToTickedLists` sets it
  const addToTickedLists = async () => {
    const { isError, text } = await favorites.addProductsCartFavorites(products)
    if (isError) await showWarning(text)
    else successText = text
    return !isError
  }
  const isSaved = await chooseAndSaveLists('Lista de Desejos', addToTickedLists, expectedLists)
  return isSaved ? successText : undefined
}

const showAddedToFavoritesDialog = (message: string, onOpenWishList: (closeDialog: () => void) => void) =>
  openDialog('ConfirmationAddToListAlertDialog', {
    title: 'Lista de desejos',
    message,
    secondaryLabel: 'Ver Lista de Desejo',
    onSecondary: onOpenWishList,
  })

function openChosenListOrOverview() {
  const { productLists, checkListIds } = getFavoritesController()
  const chosenLists = productLists.filter(list => checkListIds.includes(list.idList))
  if (chosenLists.length === 1) void push('FavoritesProductsPage', { list: chosenLists[0]! })
  else openFavorites()
}

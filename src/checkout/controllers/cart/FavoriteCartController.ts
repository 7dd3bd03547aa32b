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
      return customer ? this.#saveInChosenLists(products) : this.#saveOnPhone(products)
    })

  async #saveOnPhone(products: Items) {
    const isSaved = await getFavoritesController().saveFavoriteCartSqLite(products)
    if (!isSaved) return showWarning('Falha ao adicionar aos favoritos.')
    // The dialog's button opens the favourites but leaves the dialog open. The customer sees it again when they come back.
    return showSavedDialog('Produto adicionado aos favoritos.', openFavorites)
  }

  async #saveInChosenLists(products: Items) {
    // `chooseAndSaveLists` only returns whether the products were saved, so keep the text for the customer here.
    let successText = ''
    const saveOrShowWarning = async () => {
      const { isError, text } = await getFavoritesController().addProductsCartFavorites(products)
      if (isError) await showWarning(text)
      else successText = text
      return !isError
    }
    // The dialog opens while the customer's lists are still loading. If they turn out to have none, it shows `failure`.
    const count = getFavoritesController().getFavoriteListCart()
    const failure = `Falha ao adicionar ${products.length === 1 ? 'produto' : 'produtos'} para o favorito`
    const isSaved = await chooseAndSaveLists('Lista de Desejos', saveOrShowWarning, { count, failure })
    if (!isSaved) return
    return showSavedDialog(successText, closeDialog => {
      closeDialog()
      openChosenListOrOverview()
    })
  }
}

const showSavedDialog = (message: string, onSecondary: (close: () => void) => void) =>
  openDialog('ConfirmationAddToListAlertDialog', {
    title: 'Lista de desejos',
    message,
    secondaryLabel: 'Ver Lista de Desejo',
    onSecondary,
  })

function openChosenListOrOverview() {
  const { productLists, checkListIds } = getFavoritesController()
  const chosenLists = productLists.filter(list => checkListIds.includes(list.idList))
  if (chosenLists.length === 1) void push('FavoritesProductsPage', { list: chosenLists[0]! })
  else openFavorites()
}

import { scope } from '#/appConfig/scope'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { openDialog } from '#/routes/dialogs'
import { push } from '#/routes/stack'
import { chooseLists } from '#/user/controllers/favorites/chooseLists'
import { showWarning } from '#/user/controllers/favorites/createListInDialog'
import { getFavoritesController } from '#/user/controllers/favorites/FavoritesController'
import { openFavorites } from '#/user/controllers/favorites/openFavorites'

type Items = ItensProductResumeOrderModel[]

/** Saves all products of the cart as favourites: a customer's in the lists that they choose, a guest's on the phone. */
export class FavoriteCartController extends ChangeNotifier {
  isSaving = false

  saveAsFavorites = (products: Items) =>
    this.runWithFlag('isSaving', async () => {
      if (await scope.userController.waitForCustomer()) return this.#saveInChosenLists(products)
      return this.#saveForGuest(products)
    })

  async #saveForGuest(products: Items) {
    if (!(await getFavoritesController().saveFavoriteCartSqLite(products)))
      return showWarning('Falha ao adicionar aos favoritos.')
    // The dialog isn't closed: the customer sees it again when they come back from the favourites.
    return showSavedDialog('Produto adicionado aos favoritos.', openFavorites)
  }

  async #saveInChosenLists(products: Items) {
    let successText = ''
    const save = async () => {
      const { isError, text } = await getFavoritesController().addProductsCartFavorites(products)
      if (isError) await showWarning(text)
      else successText = text
      return !isError
    }
    const isSaved = await chooseLists('Lista de Desejos', save, {
      count: getFavoritesController().getFavoriteListCart(),
      failure: `Falha ao adicionar ${products.length === 1 ? 'produto' : 'produtos'} para o favorito`,
    })
    if (!isSaved) return
    return showSavedDialog(successText, close => {
      close()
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
  const chosen = productLists.filter(list => checkListIds.includes(list.idList))
  if (chosen.length === 1) void push('FavoritesProductsPage', { list: chosen[0]! })
  else openFavorites()
}

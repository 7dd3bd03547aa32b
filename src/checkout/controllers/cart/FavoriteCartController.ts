import { scope } from '#/appConfig/scope'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { open } from '#/routes/dialogs'
import { push } from '#/routes/stack'
import { chooseLists } from '#/user/controllers/favorites/chooseLists'
import { showWarning } from '#/user/controllers/favorites/createList'
import { favoritesController } from '#/user/controllers/favorites/FavoritesController'
import { openFavorites } from '#/user/controllers/favorites/openFavorites'

type Items = ItensProductResumeOrderModel[]

/** Saves the whole cart as favourites: a customer's in lists, a guest's on the phone. */
export class FavoriteCartController extends ChangeNotifier {
  isSaving = false

  save = (products: Items) =>
    this.runWithFlag('isSaving', async () => {
      if (await scope.userController.waitForCustomer()) return this.#saveInLists(products)
      return this.#saveForGuest(products)
    })

  async #saveForGuest(products: Items) {
    if (!(await favoritesController().saveFavoriteCartSqLite(products))) return showWarning('Falha ao adicionar aos favoritos.')
    // stays open: the customer comes back to it
    return showSavedDialog('Produto adicionado aos favoritos.', openFavorites)
  }

  async #saveInLists(products: Items) {
    let done = ''
    const save = async () => {
      const { isError, text } = await favoritesController().addProductsCartFavorites(products)
      if (isError) await showWarning(text)
      else done = text
      return !isError
    }
    const isSaved = await chooseLists('Lista de Desejos', save, {
      count: favoritesController().getFavoriteListCart(),
      failure: `Falha ao adicionar ${products.length === 1 ? 'produto' : 'produtos'} para o favorito`,
    })
    if (!isSaved) return
    return showSavedDialog(done, close => {
      close()
      openLists()
    })
  }
}

const showSavedDialog = (message: string, onSecondary: (close: () => void) => void) =>
  open('ConfirmationAddToListAlertDialog', {
    title: 'Lista de desejos',
    message,
    secondaryLabel: 'Ver Lista de Desejo',
    onSecondary,
  })

function openLists() {
  const { productLists, checkListIds } = favoritesController()
  const chosen = productLists.filter(list => checkListIds.includes(list.idList))
  if (chosen.length === 1) void push('FavoritesProductsPage', { list: chosen[0]! })
  else openFavorites()
}

import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { OurSnackbar } from '#/core/OurSnackbar'
import { open } from '#/routes/dialogs'
import { Tab } from '#/routes/NavigatorStateKVO'
import { push } from '#/routes/stack'
import { favoritesController as favorites } from '#/user/controllers/favorites/FavoritesController'

type Items = ItensProductResumeOrderModel[]

const most = 10

/** Saves the whole cart as favourites: a customer's in lists, a guest's on the phone. */
export class FavoriteCartController extends ChangeNotifier {
  isSaving = false
  /** Stays until a list has it. */
  #newListName = ''

  save = (products: Items) =>
    this.during('isSaving', async () => {
      if (!scope.userController.user) return this.#saveForGuest(products)
      if (await favorites.getFavoriteListCart()) return this.#saveInLists(products)
      const what = products.length === 1 ? 'produto' : 'produtos'
      OurSnackbar.snackBarOf(true, `Falha ao adicionar ${what} para o favorito`)
    })

  async #saveForGuest(products: Items) {
    if (!(await favorites.saveFavoriteCartSqLite(products))) return warn('Falha ao adicionar aos favoritos.')
    // stays open: the customer comes back to it
    return confirm('Produto adicionado aos favoritos.', openFavorites)
  }

  async #saveInLists(products: Items) {
    let answer = await open('AddProductToFavoristeList')
    while (answer === 'create') {
      await this.#createList()
      answer = await open('AddProductToFavoristeList')
    }
    if (answer !== 'update') return
    const { isError, text } = await favorites.addProductsCartFavorites(products)
    if (isError) return warn(text)
    return confirm(text, close => {
      close()
      openLists()
    })
  }

  async #createList() {
    if (favorites.listsCount >= most) return warn('Você excedeu o limite de 10 listas')
    await open('CreateNewListAlertDialog', {
      title: 'Criar nova lista',
      textButton: 'Salvar',
      name: this.#newListName,
      isPublic: true,
      onName: name => {
        this.#newListName = name
      },
      onConfirm: async (name, isPublic) => {
        const isCreated = await favorites.addNewListFavorite(name, isPublic)
        if (isCreated) this.#newListName = ''
        else await warn('Falha ao criar uma nova lista de desejo')
        return isCreated
      },
    })
  }
}

const warn = (title: string) => open('WarningAlertDialog', { title, buttonText: 'Continuar' })

const confirm = (message: string, onSecondary: (close: () => void) => void) =>
  open('ConfirmationAddToListAlertDialog', {
    title: 'Lista de desejos',
    message,
    secondaryLabel: 'Ver Lista de Desejo',
    onSecondary,
  })

function openLists() {
  const chosen = favorites.productLists.filter(list => favorites.checkListIds.includes(list.idList))
  if (chosen.length === 1) void push('FavoritesProductsPage', { list: chosen[0]! })
  else openFavorites()
}

/** Where the menu has no place for them they are a page of their own. */
function openFavorites() {
  const { habilitaOutlet, habilitaSorteio } = Data.genericConfig
  if (habilitaOutlet || habilitaSorteio) void push('FavoritesPage', { isMenuTab: false })
  else void scope.navigatorState.changeTab(Tab.third, 'FavoritesPage', { isMenuTab: true }, { force: true })
}

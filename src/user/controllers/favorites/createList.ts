/*
 * Lets the customer name a new list in a dialog and creates it, unless they already have the
 * maximum. The typed name lives in the shared favourites controller, so it survives a closed
 * dialog and is emptied only on success. When a request gives no clear answer, the customer's
 * lists are fetched again to see whether the new one exists.
 */
import { open } from '#/routes/dialogs'
import { favoritesController } from '#/user/controllers/favorites/FavoritesController'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { askFavorites } from './askFavorites'

const most = 10

export const warn = (title: string) => open('WarningAlertDialog', { title, buttonText: 'Continuar' })

/** The customer, who has these lists, names another. None when it comes to nothing. */
export async function createList(lists: FavoritesListModel[], textButton: string) {
  if (lists.length >= most) {
    await warn('Você excedeu o limite de 10 listas')
    return
  }
  const favorites = favoritesController()
  let created: FavoritesListModel | undefined
  let hasTried = false
  await open('CreateNewListAlertDialog', {
    title: 'Criar nova lista',
    textButton,
    name: favorites.newListName,
    isPublic: true,
    onName: name => {
      favorites.newListName = name
    },
    onConfirm: async (name, isPublic) => {
      // From the second try on, a list that an earlier try created under this name is taken
      // instead of adding another.
      created = (hasTried && (await findAdded(lists, name))) || (await addList(lists, name, isPublic))
      hasTried = true
      if (created) favorites.newListName = ''
      else await warn('Falha ao criar uma nova lista de desejo')
      return !!created
    },
  })
  return created
}

async function addList(before: FavoritesListModel[], nameList: string, isPublic: boolean) {
  const idList = await askFavorites((repository, customer) => repository.addFavoriteList(customer, nameList, isPublic))
  if (idList) return { idList, nameList, public: isPublic, defaultList: false }
  // `null` ends in failure without a lookup, while `undefined`, which `askFavorites` gives when
  // the call throws, leads to one.
  if (idList !== null) return findAdded(before, nameList)
}

/** Only the reply may be lost: asked again there would be two. */
async function findAdded(before: FavoritesListModel[], nameList: string) {
  const now = await askFavorites((repository, customer) => repository.fetchFavoritesListClient(customer))
  // Excluding the ids known before keeps an older list of the same name from passing as the new
  // one.
  return now?.value?.find(list => list.nameList === nameList && !before.some(({ idList }) => idList === list.idList))
}

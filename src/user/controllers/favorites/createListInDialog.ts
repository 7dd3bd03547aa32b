import { scope } from '#/appConfig/scope'
import { openDialog } from '#/routes/dialogs'
import { createEntryOnce } from '#/user/controllers/createEntryOnce'
import { getFavoritesController } from '#/user/controllers/favorites/FavoritesController'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { addFavoriteList, fetchFavoritesListClient, updateFavoriteList } from '#/user/repository/favorites'
import { ignoreEmptyList, toOutcome } from '#/user/repository/outcome'

const maxLists = 10

export const showWarning = (title: string) => openDialog('WarningAlertDialog', { title, buttonText: 'Continuar' })

/** Lets the customer add a list to their `lists`. Returns undefined if no list was created. */
export async function createListInDialog(lists: FavoritesListModel[], textButton: string) {
  const customer = scope.userController.code
  if (!customer) return
  if (lists.length >= maxLists) {
    await showWarning('Você excedeu o limite de 10 listas')
    return
  }
  const favorites = getFavoritesController()
  const createList = createListSaver(customer, lists)
  let newList: FavoritesListModel | undefined
  await openDialog('CreateNewListAlertDialog', {
    title: 'Criar nova lista',
    textButton,
    name: favorites.newListName,
    isPublic: true,
    onName: name => {
      favorites.newListName = name
    },
    onConfirm: async (nameList, isPublic) => {
      const list = await createList(nameList, isPublic)
      // if somebody else has signed in meanwhile, don't show them the earlier customer's list
      if (scope.userController.code !== customer) return false
      if (!list) {
        void showWarning('Falha ao criar uma nova lista de desejo')
        return false
      }
      newList = list
      favorites.newListName = ''
      return true
    },
  })
  return newList
}

/**
 * Returns a function that creates a list only once, however often the customer tries. The returned function gives undefined if
 * the list can't be created.
 */
function createListSaver(customer: number, lists: FavoritesListModel[]) {
  const save = createEntryOnce<FavoritesListModel, Omit<FavoritesListModel, 'idList'>>({
    queue: `lists ${customer}`,
    getKnownEntries: () => lists,
    getCode: list => list.idList,
    fetchEntries: async () => {
      const { value: currentLists } = await fetchFavoritesListClient(customer)
      return lists.length ? ignoreEmptyList(currentLists) : currentLists
    },
    isSame: (list, newList) => list.nameList === newList.nameList && list.public === newList.public,
    create: async newList => {
      const outcome = await addFavoriteList(customer, newList.nameList, newList.public)
      return outcome && { ...outcome, created: { ...newList, idList: outcome.idList } }
    },
    change: async ({ idList }, { nameList, public: isPublic }) =>
      toOutcome(await updateFavoriteList(idList, { nameList, isPublic })),
  })
  return async (nameList: string, isPublic: boolean): Promise<FavoritesListModel | undefined> => {
    const newList = { nameList, public: isPublic, defaultList: false }
    const { isDone, existing } = await save(newList)
    // take only the id from `existing`, because it may still contain the name from an earlier try
    return isDone && existing ? { ...newList, idList: existing.idList } : undefined
  }
}

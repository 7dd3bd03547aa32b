import { scope } from '#/appConfig/scope'
import { openDialog } from '#/routes/dialogs'
import { createEntryOnce } from '#/user/controllers/createEntryOnce'
import { getFavoritesController } from '#/user/controllers/favorites/FavoritesController'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { addFavoriteList, fetchFavoritesListClient, updateFavoriteList } from '#/user/repository/favorites'
import { toOutcome } from '#/user/repository/outcome'

const maxLists = 10

export const showWarning = (title: string) => openDialog('WarningAlertDialog', { title, buttonText: 'Continuar' })

/** Lets the customer name and create another list beside these `lists`. Returns undefined if no list was created. */
export async function createListInDialog(lists: FavoritesListModel[], textButton: string) {
  const customer = scope.userController.code
  if (!customer) return
  if (lists.length >= maxLists) {
    await showWarning('Você excedeu o limite de 10 listas')
    return
  }
  const favorites = getFavoritesController()
  let idList = 0
  let created: FavoritesListModel | undefined
  const save = createEntryOnce<FavoritesListModel, Pick<FavoritesListModel, 'nameList' | 'public'>>({
    queue: `lists ${customer}`,
    getKnownEntries: () => lists,
    getCode: list => list.idList,
    fetchEntries: async () => (await fetchFavoritesListClient(customer)).value,
    isSame: (list, { nameList, public: isPublic }) => list.nameList === nameList && list.public === isPublic,
    create: async ({ nameList, public: isPublic }) => {
      const outcome = await addFavoriteList(customer, nameList, isPublic)
      if (outcome) idList = outcome.idList
      return outcome
    },
    change: async ({ idList }, { nameList, public: isPublic }) =>
      toOutcome(await updateFavoriteList(idList, { nameList, isPublic })),
  })
  await openDialog('CreateNewListAlertDialog', {
    title: 'Criar nova lista',
    textButton,
    name: favorites.newListName,
    isPublic: true,
    onName: name => {
      favorites.newListName = name
    },
    onConfirm: async (nameList, isPublic) => {
      const { isDone, existing } = await save({ nameList, public: isPublic })
      // if somebody else has signed in meanwhile, the list isn't theirs
      if (scope.userController.code !== customer) return false
      if (isDone) {
        created = { idList: existing?.idList ?? idList, nameList, public: isPublic, defaultList: false }
        favorites.newListName = ''
      } else void showWarning('Falha ao criar uma nova lista de desejo')
      return isDone
    },
  })
  return created
}

import { showInfo } from '#/core/OurSnackbar'
import { openDialog } from '#/routes/dialogs'
import { showWarning } from '#/user/controllers/favorites/createListInDialog'
import { trackTouchedFields } from '#/user/controllers/trackTouchedFields'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { updateFavoriteList } from '#/user/repository/favorites'

/** Lets the customer change a list's name, and who may see it. Returns undefined if nothing was saved. */
export async function editListInDialog(list: FavoritesListModel, failureText: string) {
  const getFieldsToSend = trackTouchedFields({ nameList: list.nameList, isPublic: list.public })
  let savedList: FavoritesListModel | undefined
  await openDialog('CreateNewListAlertDialog', {
    title: 'Renomear lista',
    textButton: 'Renomear lista',
    name: list.nameList,
    isPublic: list.public,
    onConfirm: async (nameList, isPublic) => {
      savedList = await saveList(list, getFieldsToSend({ nameList, isPublic }))
      if (!savedList) void showWarning(failureText)
      return !!savedList // the dialog stays open until this is true, so that the customer can try again
    },
  })
  if (savedList) showInfo('Lista de favoritos atualizada com sucesso')
  return savedList
}

/** Returns the list as the service has saved it. Undefined if it wasn't saved. */
async function saveList(list: FavoritesListModel, changes: { nameList?: string; isPublic?: boolean }) {
  const { isDone, record } = await updateFavoriteList(list.idList, changes)
  if (!isDone || !record) return undefined
  return { ...list, nameList: record.nameList, public: record.isPublic }
}

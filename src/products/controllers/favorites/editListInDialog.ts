import { showInfo } from '#/core/OurSnackbar'
import { openDialog } from '#/routes/dialogs'
import { showWarning } from '#/user/controllers/favorites/createListInDialog'
import { trackTouchedFields } from '#/user/controllers/trackTouchedFields'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { updateFavoriteList } from '#/user/repository/favorites'

/** Lets the customer change a list's name, and who may see it. Returns undefined if nothing was saved. */
export async function editListInDialog(list: FavoritesListModel, failureText: string) {
  /** The list as it was last saved. The dialog calls `saveList`, which sets this if the service accepts the change. */
  let savedList: FavoritesListModel | undefined
  const getTouchedFields = trackTouchedFields({ nameList: list.nameList, isPublic: list.public })

  async function saveList(nameList: string, isPublic: boolean) {
    const { isDone, record } = await updateFavoriteList(list.idList, getTouchedFields({ nameList, isPublic }))
    // after a success, there always is a `record`: the list as it was saved
    if (isDone) savedList = { ...list, nameList: record!.nameList, public: record!.isPublic }
    else void showWarning(failureText)
    return isDone
  }

  await openDialog('CreateNewListAlertDialog', {
    title: 'Renomear lista',
    textButton: 'Renomear lista',
    name: list.nameList,
    isPublic: list.public,
    onConfirm: saveList,
  })
  if (savedList) showInfo('Lista de favoritos atualizada com sucesso')
  return savedList
}

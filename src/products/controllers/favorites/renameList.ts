/*
 * Renames a list in the dialog that is also used for new ones. What the service saved is kept
 * outside the callback, so it outlives the dialog and decides about the notice and the result.
 */
import { OurSnackbar } from '#/core/OurSnackbar'
import { open } from '#/routes/dialogs'
import { showWarning } from '#/user/controllers/favorites/createList'
import { trackTouchedFields } from '#/user/controllers/trackTouchedFields'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { updateFavoriteList } from '#/user/repository/favorites'

/** The customer gives a list another name. Gives the list as it is then, none when it stays as it was. */
export async function renameList(list: FavoritesListModel, failure: string) {
  let renamed: FavoritesListModel | undefined
  // Remembers the values at opening, so that untouched fields aren't sent and can't overwrite a
  // change made elsewhere.
  const touched = trackTouchedFields({ nameList: list.nameList, isPublic: list.public })
  await open('CreateNewListAlertDialog', {
    title: 'Renomear lista',
    textButton: 'Renomear lista',
    name: list.nameList,
    isPublic: list.public,
    onConfirm: async (nameList, isPublic) => {
      const { isDone, record } = await updateFavoriteList(list.idList, touched({ nameList, isPublic }))
      // Takes both values from the service, whose visibility may differ from the dialog's.
      if (isDone && record) renamed = { ...list, nameList: record.nameList, public: record.isPublic }
      else void showWarning(failure)
      return isDone
    },
  })
  if (renamed) OurSnackbar.snackBarOf(false, 'Lista de favoritos atualizada com sucesso')
  return renamed
}

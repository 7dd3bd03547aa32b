import { OurSnackbar } from '#/core/OurSnackbar'
import { open } from '#/routes/dialogs'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { updateFavoriteList } from '#/user/repository/favorites'
import { warn } from './createList'

/** The customer gives a list another name. Gives the list as it is then, none when it stays as it was. */
export async function renameList(list: FavoritesListModel, failure: string) {
  let renamed: FavoritesListModel | undefined
  await open('CreateNewListAlertDialog', {
    title: 'Renomear lista',
    textButton: 'Renomear lista',
    name: list.nameList,
    isPublic: list.public,
    onConfirm: async (nameList, isPublic) => {
      const isSaved = await updateFavoriteList(list.idList, nameList, isPublic)
      if (isSaved) renamed = { ...list, nameList, public: isPublic }
      else await warn(failure)
      return isSaved
    },
  })
  if (renamed) OurSnackbar.snackBarOf(false, 'Lista de favoritos atualizada com sucesso')
  return renamed
}

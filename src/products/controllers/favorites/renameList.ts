import { OurSnackbar } from '#/core/OurSnackbar'
import { open } from '#/routes/dialogs'
import { warn } from '#/user/controllers/favorites/createList'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { updateFavoriteList, verifyFavoriteList } from '#/user/repository/favorites'

/** The customer gives a list another name. Gives the list as it is then, none when it stays as it was. */
export async function renameList(list: FavoritesListModel, failure: string) {
  let renamed: FavoritesListModel | undefined
  // stays so when it is typed back: a try before may have been heard
  let isNameTouched = false
  let isPublicTouched = false
  await open('CreateNewListAlertDialog', {
    title: 'Renomear lista',
    textButton: 'Renomear lista',
    name: list.nameList,
    isPublic: list.public,
    onConfirm: async (typedName, isTypedPublic) => {
      isNameTouched ||= typedName !== list.nameList
      isPublicTouched ||= isTypedPublic !== list.public
      // the service takes both: what nobody touched stays as it is by now
      const { value: now } = await verifyFavoriteList(list.idList)
      const nameList = now && !isNameTouched ? now.nameList : typedName
      const isPublic = now && !isPublicTouched ? now.isPublic : isTypedPublic
      const isSaved = !!now && (await updateFavoriteList(list.idList, nameList, isPublic))
      if (isSaved) renamed = { ...list, nameList, public: isPublic }
      else await warn(failure)
      return isSaved
    },
  })
  if (renamed) OurSnackbar.snackBarOf(false, 'Lista de favoritos atualizada com sucesso')
  return renamed
}

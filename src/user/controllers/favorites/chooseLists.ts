import { scope } from '#/appConfig/scope'
import { open } from '#/routes/dialogs'
import { createList } from './createList'

/** The customer ticks the lists for a product, and makes new ones on the way. Whether the ticked ones are to have it. */
export async function chooseLists(title: string) {
  let answer = await open('AddProductToFavoristeList', { title })
  while (answer === 'create') {
    await createTickedList()
    answer = await open('AddProductToFavoristeList', { title })
  }
  return answer === 'update'
}

/** Whether there is a new list. */
export async function createTickedList() {
  const favorites = scope.favoritesController
  const list = await createList(favorites.productLists, 'Salvar')
  if (list) favorites.addNewListFavorite(list)
  return !!list
}

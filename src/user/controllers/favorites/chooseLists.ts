import { open } from '#/routes/dialogs'
import { favoritesController } from '#/user/controllers/favorites/FavoritesController'
import { createList } from './createList'

/**
 * The customer ticks the lists for a product, and makes new ones on the way. `save` puts it there and tells what fails.
 * Whether that was done while they waited.
 */
export async function chooseLists(title: string, save: () => Promise<boolean>) {
  const ask = () => open('AddProductToFavoristeList', { title, onUpdate: save })
  let answer = await ask()
  while (answer === 'create') {
    await createTickedList()
    answer = await ask()
  }
  return answer === 'update'
}

/** Whether there is a new list. */
export async function createTickedList() {
  const favorites = favoritesController()
  const list = await createList(favorites.productLists, 'Salvar')
  if (list) favorites.addNewListFavorite(list)
  return !!list
}

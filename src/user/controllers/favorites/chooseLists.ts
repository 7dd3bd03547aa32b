import { open } from '#/routes/dialogs'
import { favoritesController } from '#/user/controllers/favorites/FavoritesController'
import { createList } from './createList'

/** Lists that are on their way. Without any the dialog closes and tells of the failure. */
export interface ExpectedLists {
  count: Promise<number>
  failure: string
}

/**
 * The customer ticks the lists for a product, and makes new ones on the way. `save` puts it there and tells what fails.
 * Nobody waits for lists that are `expected`. Whether it was done while they waited.
 */
export async function chooseLists(title: string, save: () => Promise<boolean>, expected?: ExpectedLists) {
  let answer = await open('AddProductToFavoristeList', { title, onUpdate: save, expected })
  while (answer === 'create') {
    await expected?.count
    await createTickedList()
    answer = await open('AddProductToFavoristeList', { title, onUpdate: save })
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

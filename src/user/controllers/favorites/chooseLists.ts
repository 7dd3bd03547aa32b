import { open } from '#/routes/dialogs'
import { favoritesController } from '#/user/controllers/favorites/FavoritesController'
import { createList } from './createList'

/** Lists that are still loading. If there are none in the end, the dialog closes and shows the text `failure`. */
export interface ExpectedLists {
  count: Promise<number>
  failure: string
}

/**
 * Opens the dialog in which the customer ticks lists for a product and may create new ones. `save` saves the ticks and reports a
 * failure. If lists are `expected`, the dialog opens before they have loaded. Returns true if the ticks were saved.
 */
export async function chooseLists(title: string, save: () => Promise<boolean>, expected?: ExpectedLists) {
  let answer = await open('AddProductToFavoristeList', { title, onUpdate: save, expected })
  // the dialog closes with 'create' if the customer wants to create a list first
  while (answer === 'create') {
    await expected?.count
    await createTickedList()
    answer = await open('AddProductToFavoristeList', { title, onUpdate: save })
  }
  return answer === 'update'
}

/** Lets the customer create a list and ticks it. Returns true if there is a new list. */
export async function createTickedList() {
  const favorites = favoritesController()
  const list = await createList(favorites.productLists, 'Salvar')
  if (list) favorites.addNewListFavorite(list)
  return !!list
}

import { openDialog } from '#/routes/dialogs'
import { getFavoritesController } from '#/user/controllers/favorites/FavoritesController'
import { createListInDialog } from './createListInDialog'

/** Lists that are still loading. If there are none in the end, the dialog closes and a notice shows `failure`. */
export interface ExpectedLists {
  count: Promise<number>
  failure: string
}

/**
 * Opens the dialog in which the customer ticks lists for a product and may create new ones. `save` saves the ticks, and shows an
 * error if that fails. Pass `expectedLists` if the lists are still loading: the dialog opens at once, and shows them later.
 * Returns true if the ticks were saved.
 */
export async function chooseAndSaveLists(title: string, save: () => Promise<boolean>, expectedLists?: ExpectedLists) {
  let answer = await openDialog('AddProductToFavoristeList', { title, onUpdate: save, expected: expectedLists })
  // the customer has tapped the button for a new list
  while (answer === 'create') {
    // wait until the other lists have loaded, because the new one is added to them
    await expectedLists?.count
    await createAndTickList()
    // open the dialog again, now with all lists
    answer = await openDialog('AddProductToFavoristeList', { title, onUpdate: save })
  }
  return answer === 'saved'
}

/** Lets the customer create a list and ticks it. Returns true if there is a new list. */
export async function createAndTickList() {
  const favorites = getFavoritesController()
  const list = await createListInDialog(favorites.productLists, 'Salvar')
  // this also ticks the new list, so that the product is put into it
  if (list) favorites.addNewListFavorite(list)
  return !!list
}

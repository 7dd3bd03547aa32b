import { openDialog } from '#/routes/dialogs'
import { getFavoritesController } from '#/user/controllers/favorites/FavoritesController'
import { createListInDialog } from './createListInDialog'

/** Lists that are still loading. If `count` resolves to 0, the dialog closes, and a notice shows the text `failure`. */
export interface ExpectedLists {
  count: Promise<number>
  failure: string
}

/**
 * Opens the dialog in which the customer ticks lists for a product and may create new ones. `save` saves the ticks, and shows an
 * error if that fails. Pass `expectedLists` if the lists are still loading: the dialog opens at once, and shows them later.
 * Returns true if the ticks were saved.
 */
export async function chooseAndSaveLists(
  title: string,
  save: () => Promise<boolean>,
  expectedLists?: ExpectedLists,
): Promise<boolean> {
  const answer = await openDialog('AddProductToFavoristeList', { title, onUpdate: save, expected: expectedLists })
  if (answer !== 'create') return answer === 'saved'
  // the new list is added to the others, so wait until these have loaded
  await expectedLists?.count
  await createAndTickList()
  return chooseAndSaveLists(title, save)
}

/** Lets the customer create a list, and ticks it among their lists. Returns false if they haven't created one. */
export async function createAndTickList() {
  const favorites = getFavoritesController()
  const list = await createListInDialog(favorites.productLists, 'Salvar')
  // this also ticks the new list, so that the product is put into it
  if (list) favorites.addNewListFavorite(list)
  return !!list
}

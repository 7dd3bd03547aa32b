/*
 * Offers lists as radio buttons and hands the id of the chosen one to `close`. The lists and the
 * choice are local state, because a list created from within the dialog must join the others and
 * become the choice at once. Nothing is copied or moved here: the caller does that with the
 * answer.
 */
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import type { DialogProps } from '#/routes/dialogs'
import type { Returns } from '#/routes/table'
import { createListInDialog } from '#/user/controllers/favorites/createListInDialog'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import styles from './AddProductToFavoristeList.module.css'
import { TitledDialog } from './TitledDialog'

export type DuplicateProductWidgetParams = {
  title: string
  lists: FavoritesListModel[]
  /** The id of the list that the product comes from. The dialog doesn't offer this list. */
  openList: number
} & Returns<number | null>

/** Asks to which list a product is copied or moved. Closes with the list's id, or with null if the customer chose none. */
export function DuplicateProductWidget({ title, lists, openList, close }: DialogProps<DuplicateProductWidgetParams>) {
  // Only the first render reads the `lists` prop. The list named by `openList` stays in this state
  // and is skipped only when the rows are drawn, so `createListInDialog` receives it too.
  const [allLists, setAllLists] = useState(lists)
  // While this is null, "Atualizar" closes with null. The close button in the title passes no
  // value at all.
  const [chosenId, setChosenId] = useState<number | null>(null)

  async function createAndChooseList() {
    const list = await createListInDialog(allLists, 'Criar lista')
    // Without a new list, the rows and the earlier choice stay as they were.
    if (!list) return
    // The updater works on the lists as they are after the wait, not on those captured before it.
    // The new list goes first: [A, B] becomes [new, A, B].
    setAllLists(earlierLists => [list, ...earlierLists])
    setChosenId(list.idList)
  }

  return (
    <TitledDialog title={title} close={close}>
      <p>Selecione as listas nas quais você deseja adicionar este produto, ou crie uma nova.</p>
      <div className={styles.lists}>
        {allLists.map(
          ({ idList, nameList }) =>
            idList !== openList && (
              <label key={idList}>
                <input type="radio" name="list" checked={idList === chosenId} onChange={() => setChosenId(idList)} />
                <span>{nameList}</span>
              </label>
            ),
        )}
        <button type="button" onClick={() => void createAndChooseList()}>
          <Plus size={20} aria-hidden />
          Criar nova lista
        </button>
      </div>
      <ButtonBackgroundColorWidget onClick={() => close(chosenId)}>Atualizar</ButtonBackgroundColorWidget>
    </TitledDialog>
  )
}

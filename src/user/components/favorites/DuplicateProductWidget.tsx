import { Plus } from 'lucide-react'
import { useState } from 'react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import type { DialogProps } from '#/routes/dialogs'
import type { Returns } from '#/routes/table'
import { createList } from '#/user/controllers/favorites/createList'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import styles from './AddProductToFavoristeList.module.css'
import { TitledDialog } from './TitledDialog'

export type DuplicateProductWidgetParams = {
  title: string
  /** All lists of the customer. */
  lists: FavoritesListModel[]
  /** The list that has the product: it can't go there. */
  openList: number
} & Returns<number | null>

/** Asks for the list that a product goes to. Null when none is chosen. */
export function DuplicateProductWidget({ title, lists, openList, close }: DialogProps<DuplicateProductWidgetParams>) {
  const [all, setAll] = useState(lists)
  const [chosen, choose] = useState<number | null>(null)

  async function create() {
    const list = await createList(all, 'Criar lista')
    if (!list) return
    setAll([list, ...all])
    choose(list.idList)
  }

  return (
    <TitledDialog title={title} close={close}>
      <p>Selecione as listas nas quais você deseja adicionar este produto, ou crie uma nova.</p>
      <div className={styles.lists}>
        {all.map(
          ({ idList, nameList }) =>
            idList !== openList && (
              <label key={idList}>
                <input type="radio" name="list" checked={idList === chosen} onChange={() => choose(idList)} />
                <span>{nameList}</span>
              </label>
            ),
        )}
        <button type="button" onClick={() => void create()}>
          <Plus size={20} aria-hidden />
          Criar nova lista
        </button>
      </div>
      <ButtonBackgroundColorWidget onClick={() => close(chosen)}>Atualizar</ButtonBackgroundColorWidget>
    </TitledDialog>
  )
}

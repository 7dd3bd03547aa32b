import { Plus } from 'lucide-react'
import { useNotifier } from '#/core/ChangeNotifier'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import type { DialogProps } from '#/routes/dialogs'
import type { Gives } from '#/routes/table'
import { favoritesController } from '#/user/controllers/favorites/FavoritesController'
import styles from './AddProductToFavoristeList.module.css'
import { TitledDialog } from './TitledDialog'

export type AddProductToFavoristeListParams = Gives<'update' | 'create'> & {
  title: string
  /** Saves in the ticked lists. The dialog closes only when it answers true. */
  onUpdate: () => Promise<boolean>
}

/** "update" has saved in the ticked lists, "create" asks for a new one first. */
export function AddProductToFavoristeList({ title, onUpdate, close }: DialogProps<AddProductToFavoristeListParams>) {
  const { productLists, checkListIds, checkListFavorites } = useNotifier(favoritesController())
  return (
    <TitledDialog title={title} close={close}>
      <p>Selecione as listas nas quais você deseja adicionar este produto, ou crie uma nova.</p>
      <div className={styles.lists}>
        {productLists.map(({ idList, nameList }) => {
          const isChecked = checkListIds.includes(idList)
          return (
            <label key={idList}>
              <input type="checkbox" checked={isChecked} onChange={() => checkListFavorites(isChecked, idList)} />
              <span>{nameList}</span>
            </label>
          )
        })}
        <button type="button" onClick={() => close('create')}>
          <Plus size={20} aria-hidden />
          Criar nova lista
        </button>
      </div>
      <ButtonBackgroundColorWidget onClick={async () => (await onUpdate()) && close('update')}>
        Atualizar
      </ButtonBackgroundColorWidget>
    </TitledDialog>
  )
}

import { Plus } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useNotifier } from '#/core/ChangeNotifier'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { Skeleton } from '#/core/components/Skeleton'
import { OurSnackbar } from '#/core/OurSnackbar'
import type { DialogProps } from '#/routes/dialogs'
import type { Returns } from '#/routes/table'
import type { ExpectedLists } from '#/user/controllers/favorites/chooseLists'
import { favoritesController } from '#/user/controllers/favorites/FavoritesController'
import styles from './AddProductToFavoristeList.module.css'
import { TitledDialog } from './TitledDialog'

export type AddProductToFavoristeListParams = Returns<'update' | 'create'> & {
  title: string
  expected?: ExpectedLists
  /** Saves in the ticked lists. The dialog closes only when it answers true. */
  onUpdate: () => Promise<boolean>
}

/** "update" has saved in the ticked lists, "create" asks for a new one first. */
export function AddProductToFavoristeList(props: DialogProps<AddProductToFavoristeListParams>) {
  const { title, expected, onUpdate, close } = props
  const { productLists, checkListIds, checkListFavorites } = useNotifier(favoritesController())
  const [areThere, setThere] = useState(!expected)

  useEffect(() => {
    let isOpen = true
    void expected?.count.then(count => {
      if (!isOpen) return
      if (count) return setThere(true)
      close()
      OurSnackbar.snackBarOf(true, expected.failure)
    })
    return () => {
      isOpen = false
    }
  }, [expected, close])

  return (
    <TitledDialog title={title} close={close}>
      <p>Selecione as listas nas quais você deseja adicionar este produto, ou crie uma nova.</p>
      {areThere ? (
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
      ) : (
        // as high as the lists that were there last, and the button below them
        <Skeleton height={44 * (Math.max(productLists.length, 1) + 1)} />
      )}
      <ButtonBackgroundColorWidget disabled={!areThere} onClick={async () => (await onUpdate()) && close('update')}>
        Atualizar
      </ButtonBackgroundColorWidget>
    </TitledDialog>
  )
}

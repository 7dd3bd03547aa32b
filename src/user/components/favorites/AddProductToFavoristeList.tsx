import { Plus } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useNotifier } from '#/core/ChangeNotifier'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { Skeleton } from '#/core/components/Skeleton'
import { showError } from '#/core/OurSnackbar'
import type { DialogProps } from '#/routes/dialogs'
import type { Returns } from '#/routes/table'
import type { ExpectedLists } from '#/user/controllers/favorites/chooseAndSaveLists'
import { getFavoritesController } from '#/user/controllers/favorites/FavoritesController'
import styles from './AddProductToFavoristeList.module.css'
import { TitledDialog } from './TitledDialog'

export type AddProductToFavoristeListParams = Returns<'saved' | 'create'> & {
  title: string
  /** Contains a promise that resolves when the customer's lists have loaded. Leave it out if they are loaded already. */
  expected?: ExpectedLists
  /** Saves which lists are ticked. If this returns false, the dialog stays open. */
  onUpdate: () => Promise<boolean>
}

/** Lets the customer tick the lists for a product. Closes with "saved" after saving, with "create" if they want a new list. */
export function AddProductToFavoristeList(props: DialogProps<AddProductToFavoristeListParams>) {
  const { title, expected, onUpdate: saveChoice, close } = props
  const { productLists, checkListIds, checkListFavorites } = useNotifier(getFavoritesController())
  const [areListsLoaded, setListsLoaded] = useState(!expected)

  useEffect(() => {
    let isOpen = true
    void expected?.count.then(count => {
      if (!isOpen) return
      if (count) return setListsLoaded(true)
      close()
      showError(expected.failure)
    })
    return () => {
      isOpen = false
    }
  }, [expected, close])

  async function saveChoiceAndClose() {
    const isSaved = await saveChoice()
    if (isSaved) close('saved')
  }

  return (
    <TitledDialog title={title} close={close}>
      <p>Selecione as listas nas quais você deseja adicionar este produto, ou crie uma nova.</p>
      {areListsLoaded ? (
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
        // as high as the lists shown last time and the button below them
        <Skeleton height={44 * (Math.max(productLists.length, 1) + 1)} />
      )}
      <ButtonBackgroundColorWidget disabled={!areListsLoaded} onClick={saveChoiceAndClose}>
        Atualizar
      </ButtonBackgroundColorWidget>
    </TitledDialog>
  )
}

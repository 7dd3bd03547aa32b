/*
 * Shows the customer's favourite lists behind a sign-in check. The check supplies the customer id,
 * from which `Lists` creates the controller that holds the lists, the current mode and the cart
 * state. The action bar switches that mode, and each list row gets the same controller, so the bar
 * and the rows work on shared state. The lists are loaded again when the customer comes back to
 * the page, as they may have been changed elsewhere.
 */
import { Heart, ListPlus, ShoppingCart, Trash2, X } from 'lucide-react'
import { type ReactNode, useEffect } from 'react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { EmptyPage } from '#/core/components/EmptyPage'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Skeleton } from '#/core/components/Skeleton'
import { TopBar } from '#/core/components/TopBar'
import { ActionsBar, type BarAction } from '#/products/components/favorites/ActionsBar'
import { FavoriteSlidable } from '#/products/components/favorites/FavoriteSlidable'
import { FavoriteListsController, type ListMode } from '#/products/controllers/favorites/FavoriteListsController'
import { Menu } from '#/routes/Menu'
import { goBack, preloadPagesWhenIdle } from '#/routes/stack'
import { useOnReturnToPage } from '#/routes/useOnReturnToPage'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import styles from './FavoritesPage.module.css'

/** The customer's favourite lists. If the page is opened as a tab of the main menu, it shows that menu instead of a back button. */
export const FavoritesPage = ({ isMenuTab }: { isMenuTab: boolean }) => (
  <>
    <TopBar title="Lista de desejos" onBack={isMenuTab ? null : goBack} />
    <RequireSignIn subject="sua lista de desejos" skeleton={<ListsSkeleton />}>
      {({ idClient }) => <Lists customer={idClient} />}
    </RequireSignIn>
    {isMenuTab && <Menu />}
  </>
)

/**
 * Rendered only inside `RequireSignIn`, so `customer` is always the id of a signed-in customer.
 */
function Lists({ customer }: { customer: number }) {
  const controller = useController(() => new FavoriteListsController(customer))
  const { favoriteLists, isAddingToCart, load } = controller
  useOnReturnToPage(load)
  // Runs once after mounting, because the next step is likely to be opening a list. The arrow
  // function returns the result of the call, which React takes as the clean-up, so it must be a
  // function or undefined.
  useEffect(() => preloadPagesWhenIdle('FavoritesProductsPage'), [])
  return (
    <main className="cards">
      <AsyncContent loader={controller} skeleton={<ListsSkeleton />}>
        {() => (
          <>
            <ActionsBar actions={getBarActions(controller)} />
            <h2 className={styles.title}>Listas cadastradas</h2>
            {favoriteLists.length ? (
              <ul className={styles.lists}>
                {favoriteLists.map(list => (
                  <li key={list.idList}>
                    <FavoriteSlidable list={list} controller={controller} />
                  </li>
                ))}
              </ul>
            ) : (
              <EmptyPage icon={<Heart size={64} />} title="Ops, você ainda não possui nenhuma lista de desejos cadastrada!" />
            )}
            {isAddingToCart && <LoadWidget isVeil message="Adicionando no carrinho..." />}
          </>
        )}
      </AsyncContent>
    </main>
  )
}

/**
 * The methods are taken off the controller and called on their own, so they must not depend on
 * being called as methods.
 */
function getBarActions({ mode, createListAndReload, checkOptionList: toggleMode }: FavoriteListsController): BarAction[] {
  // Builds a button that both enters and leaves a mode. In mode `cart` the cart button turns into
  // a red cancel button, while the remove button keeps its usual look and switches the mode if
  // tapped.
  function createModeButton(buttonMode: ListMode, icon: ReactNode, label: string): BarAction {
    // The same call serves both cases: passing the mode that is already active is how it's
    // cancelled.
    const onClick = () => toggleMode(buttonMode)
    const isActive = mode === buttonMode
    if (isActive) return { icon: <X size={24} />, label: 'Cancelar', colour: 'red', onClick }
    return { icon, label, onClick }
  }
  return [
    { icon: <ListPlus size={24} />, label: 'Nova lista', onClick: createListAndReload },
    createModeButton('cart', <ShoppingCart size={24} />, 'Adicionar no carrinho'),
    createModeButton('remove', <Trash2 size={24} />, 'Remover Lista'),
  ]
}

/**
 * Used during the sign-in check and again while the lists load, so the placeholder doesn't change
 * between the two. The lower block stands for the action bar, the three taller ones for lists.
 */
const ListsSkeleton = () => (
  <div className={styles.lists}>
    <Skeleton height={76} />
    {[1, 2, 3].map(row => (
      <Skeleton key={row} height={150} />
    ))}
  </div>
)

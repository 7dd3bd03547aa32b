/*
 * Shows the products of one of the customer's own lists, after a sign-in check. The list arrives
 * as a complete model from the page before, and the controller loads its products and loads them
 * again on each return to the page.
 */
import { useController } from '#/core/ChangeNotifier'
import { TopBar } from '#/core/components/TopBar'
import { ListProducts } from '#/products/components/favorites/ListProducts'
import { ListProductsController } from '#/products/controllers/favorites/ListProductsController'
import { useOnReturnToPage } from '#/routes/useOnReturnToPage'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'

/**
 * `hasOwnBar` is set because `FavoriteList` draws a top bar itself, with the name of the list.
 */
export const FavoritesProductsPage = ({ list }: { list: FavoritesListModel }) => (
  <RequireSignIn title="Lista de desejos" subject="sua lista de desejos" hasOwnBar>
    {() => <FavoriteList list={list} />}
  </RequireSignIn>
)

function FavoriteList({ list }: { list: FavoritesListModel }) {
  const controller = useController(() => new ListProductsController(list))
  useOnReturnToPage(controller.load)
  return (
    <>
      <TopBar title={controller.list.nameList} />
      <main className="cards">
        <ListProducts controller={controller} isOwner />
      </main>
    </>
  )
}

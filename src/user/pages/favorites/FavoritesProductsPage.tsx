/*
 * Shows the products of one favorites list to its owner. The controller is created from the `list`
 * parameter and then supplies both the title and the products.
 */
import { useController } from '#/core/ChangeNotifier'
import { TopBar } from '#/core/components/TopBar'
import { useReturn } from '#/routes/useReturn'
import { ForCustomer } from '#/user/components/ForCustomer'
import { ListProducts } from '#/user/components/favorites/ListProducts'
import { ListProductsController } from '#/user/controllers/favorites/ListProductsController'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'

/** One of the customer's own lists. */
export const FavoritesProductsPage = ({ list }: { list: FavoritesListModel }) => (
  <ForCustomer title="Lista de desejos" subject="sua lista de desejos" hasOwnBar>
    {() => <OwnList list={list} />}
  </ForCustomer>
)

function OwnList({ list }: { list: FavoritesListModel }) {
  const controller = useController(() => new ListProductsController(list))
  // `load` is handed over without its controller, so it has to work without a `this` from the
  // call.
  useReturn(controller.load)
  return (
    <>
      <TopBar title={controller.list.nameList} />
      <main className="cards">
        <ListProducts controller={controller} isOwner />
      </main>
    </>
  )
}

import { useController } from '#/core/ChangeNotifier'
import { TopBar } from '#/core/components/TopBar'
import { ListProducts } from '#/products/components/favorites/ListProducts'
import { ListProductsController } from '#/products/controllers/favorites/ListProductsController'
import { useReturn } from '#/routes/useReturn'
import { ForCustomer } from '#/user/components/ForCustomer'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'

/** One of the customer's own lists. */
export const FavoritesProductsPage = ({ list }: { list: FavoritesListModel }) => (
  <ForCustomer title="Lista de desejos" subject="sua lista de desejos" hasOwnBar>
    {() => <OwnList list={list} />}
  </ForCustomer>
)

function OwnList({ list }: { list: FavoritesListModel }) {
  const controller = useController(() => new ListProductsController(list))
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

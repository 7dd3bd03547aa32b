import { useState } from 'react'
import { scope } from '#/appConfig/scope'
import { useController } from '#/core/ChangeNotifier'
import { TopBar } from '#/core/components/TopBar'
import { useReturn } from '#/routes/useReturn'
import { Closed } from '#/user/components/Closed'
import { ForCustomer } from '#/user/components/ForCustomer'
import { ListProducts } from '#/user/components/favorites/ListProducts'
import { ListProductsController } from '#/user/controllers/favorites/ListProductsController'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'

/** One of the customer's own lists. The page stays through a sign-out, but the next customer has other lists. */
export function FavoritesProductsPage({ list }: { list: FavoritesListModel }) {
  const [owner] = useState(scope.userController.user?.idClient)
  return (
    <ForCustomer title="Lista de desejos" subject="sua lista de desejos" hasOwnBar>
      {({ idClient }) => (idClient === owner ? <OwnList list={list} /> : <Closed />)}
    </ForCustomer>
  )
}

function OwnList({ list }: { list: FavoritesListModel }) {
  const controller = useController(() => new ListProductsController(list))
  useReturn(controller.getMyProductsList)
  return (
    <>
      <TopBar title={controller.list.nameList} />
      <main className="cards">
        <ListProducts controller={controller} isOwner />
      </main>
    </>
  )
}

/*
 * Opens a favourite list by the number in its link. `SharedListController` first finds out whether
 * the list can be shown and whether it belongs to the visitor; until it has a list, the page shows
 * loading, a failure or the text for an unavailable list. Once there is one, `SharedList` takes
 * over the whole page and loads the products with a second controller.
 */
import { HeartOff } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { EmptyPage } from '#/core/components/EmptyPage'
import { TopBar } from '#/core/components/TopBar'
import { FavoriteProductsPageSkeleton } from '#/products/components/favorites/FavoriteProductsPageSkeleton'
import { ListProducts } from '#/products/components/favorites/ListProducts'
import { ListProductsController } from '#/products/controllers/favorites/ListProductsController'
import { SharedListController } from '#/products/controllers/favorites/SharedListController'
import { useOnReturnToPage } from '#/routes/useOnReturnToPage'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'

/** A favourite list that somebody has shared with a link. Guests can see it too. */
export function FavoriteSharedPage({ list }: { list: number }) {
  const controller = useController(() => new SharedListController(list))
  const { value, sharedList, isOwner, unavailableText, reloadList } = controller
  // Has to stand above the early return, since React requires the same hooks on each render. It
  // therefore stays active while `SharedList` is shown, next to that component's own reload.
  useOnReturnToPage(reloadList)
  if (sharedList) return <SharedList list={sharedList} isOwner={isOwner} />
  return (
    <>
      <TopBar title={value === undefined ? 'Lista de desejos' : unavailableText} />
      <main className="cards">
        <AsyncContent loader={controller} skeleton={<FavoriteProductsPageSkeleton />}>
          {() => (
            <EmptyPage
              icon={<HeartOff size={64} />}
              title={unavailableText}
              text="Peça um novo link a quem compartilhou a lista."
            />
          )}
        </AsyncContent>
      </main>
    </>
  )
}

/**
 * Has its own top bar, because the name is known only now. `isOwner` is passed on so that the
 * product list can tell the owner from other visitors.
 */
function SharedList({ list, isOwner }: { list: FavoritesListModel; isOwner: boolean }) {
  const controller = useController(() => new ListProductsController(list))
  useOnReturnToPage(controller.load)
  return (
    <>
      <TopBar title={controller.list.nameList} />
      <main className="cards">
        <ListProducts controller={controller} isOwner={isOwner} />
      </main>
    </>
  )
}

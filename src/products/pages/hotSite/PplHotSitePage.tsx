/*
 * Shows the products of one promotion as a grid of exclusive-price cards. The controller has two
 * roles: AsyncContent uses it as the loader of the products, and each card reports a tap to its
 * openProduct. An empty result is treated as a promotion that is over.
 */
import { Tag } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { EmptyPage } from '#/core/components/EmptyPage'
import { TopBar } from '#/core/components/TopBar'
import { CustomGridviewProducts } from '#/products/components/grid/CustomGridviewProducts'
import { ProductsSkeleton } from '#/products/components/grid/ProductsSkeleton'
import { CardProductPPL } from '#/products/components/hotSite/CardProductPPL'
import { PplHotSiteController } from '#/products/controllers/hotSite/PplHotSiteController'

/** The products of a promotion that lasts some hours, each at an exclusive price. */
export function PplHotSitePage({ id }: { id: string }) {
  // The controller is built from the id alone; the page keeps no state besides it.
  const controller = useController(() => new PplHotSiteController(id))
  // The heading is for screen readers only. renderCard passes isFirst on to the card and binds
  // onOpen to that card's own product.
  return (
    <>
      <TopBar title="Ofertas Exclusivas" />
      <main data-is-wide>
        <AsyncContent loader={controller} skeleton={<ProductsSkeleton />}>
          {products =>
            products.length ? (
              <>
                <h2 className="sr-only">Produtos</h2>
                <CustomGridviewProducts
                  products={products}
                  renderCard={(product, isFirst) => (
                    <CardProductPPL product={product} isFirst={isFirst} onOpen={() => controller.openProduct(product)} />
                  )}
                />
              </>
            ) : (
              <EmptyPage
                icon={<Tag size={64} />}
                title="Nenhum produto encontrado! :("
                text="As ofertas desta página já terminaram."
              />
            )
          }
        </AsyncContent>
      </main>
    </>
  )
}

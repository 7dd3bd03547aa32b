import { Panel } from '#/core/components/Panel'
import { AutoServiceResultsNotFound } from '#/user/components/autoService/AutoServiceResultsNotFound'
import { ContinueBar } from '#/user/components/autoService/ContinueBar'
import { ServicePage } from '#/user/components/autoService/ServicePage'
import { ServiceProduct } from '#/user/components/autoService/ServiceProduct'
import styles from './ProductsDeliveryPage.module.css'
import type { AutoServicePages } from './table'

/** Shows the products of a delivery, so that the customer can confirm that it is the right one. */
export const ProductsDeliveryPage = ({ controller, request, products }: AutoServicePages['ProductsDeliveryPage']) => (
  <ServicePage controller={controller}>
    <main className="cards">
      {products.length ? (
        <>
          <h2>{products.length > 1 ? 'Confirmar os produtos' : 'Confirmar o produto'}</h2>
          <Panel isPadded={false}>
            <ul>
              {products.map((product, index) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: a product may be in the list twice, and the list never changes
                <li key={index} className={styles.product}>
                  <ServiceProduct product={product} />
                </li>
              ))}
            </ul>
          </Panel>
        </>
      ) : (
        <AutoServiceResultsNotFound message="Nenhum produto foi encontrado." />
      )}
    </main>
    <ContinueBar hint="Confirma os produtos" canContinue onContinue={() => controller.onTapValidationsActions(request)} />
  </ServicePage>
)

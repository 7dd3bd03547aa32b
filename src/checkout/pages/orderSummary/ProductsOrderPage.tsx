/*
 * Tells the customer why their order was refused, and leads them back to the cart. The changed
 * products arrive as a parameter, already sorted by kind of change; the page turns each group into
 * a list of `ChangedProduct` with the fitting note. The controller supplies the message, sets
 * stock alerts and updates the cart, and a veil covers the page while it is busy.
 */
import { ChangedProduct } from '#/checkout/components/orderSummary/ChangedProduct'
import { ProductsOrderController } from '#/checkout/controllers/orderSummary/ProductsOrderController'
import type { ChangedProductsModel } from '#/checkout/models/orderSummary/ChangedProductsModel'
import { useController } from '#/core/ChangeNotifier'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import type { UserModel } from '#/core/models/UserModel'
import { usePageId } from '#/routes/PageStack'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import styles from './ProductsOrderPage.module.css'

type Props = { changes: ChangedProductsModel }

export const ProductsOrderPage = ({ changes }: Props) => (
  <RequireSignIn subject="seu pedido">{user => <ChangedProducts user={user} changes={changes} />}</RequireSignIn>
)

function ChangedProducts({ user, changes }: Props & { user: UserModel }) {
  const page = usePageId()
  const { message, isBusy, setStockAlert, updateProductsCart } = useController(() => new ProductsOrderController(page, changes))
  // The groups appear in this order, and a product that is in two of them is shown twice. Products
  // with less stock get no note from here, so `ChangedProduct` has to find its own words, such as
  // 'só temos 1 unidade'.
  const changeGroups = [
    { products: changes.withLessStock },
    { products: changes.withNewPrice, priceNote: 'Ops! O preço desse produto foi alterado!' },
    {
      products: changes.withLessExclusiveStock,
      stockNote: 'Ops! Já vendemos todas as unidades desse produto com preço especial!',
    },
    { products: changes.withExpiredPrice, priceNote: 'Ops! O preço especial do produto expirou!' },
  ]
  // Apart from `products`, a group is passed on as props, so a new kind of note needs just a key
  // that `ChangedProduct` knows. The index restarts in each group, which React accepts because
  // every group is an array of its own.
  return (
    <>
      <main className={`cards ${styles.page}`}>
        <Panel>
          <h1 className={styles.title}>
            :( OPS!!! <b>Sua sessão foi encerrada</b>
          </h1>
          <p>
            <b>{user.firstName}</b>
            {message}
          </p>
          {changeGroups.map(({ products, ...notes }) =>
            products.map((product, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the list never changes
              <ChangedProduct key={index} product={product} onAlert={setStockAlert} {...notes} />
            )),
          )}
          <ButtonBackgroundColorWidget tone="purchase" onClick={updateProductsCart}>
            Atualizar e retomar minha compra
          </ButtonBackgroundColorWidget>
        </Panel>
      </main>
      {isBusy && <LoadWidget isVeil message="Aguarde ..." />}
    </>
  )
}

/*
 * Draws what the page of a sold-out product offers: a form that asks for an e-mail when it is back
 * and, below that, other products. `StockAlert` keeps the form's values, error and busy flag in a
 * `StockAlertController`: typing goes to `setFields`, submitting to `saveAlert`, and the form
 * draws what the controller holds. The suggestions come with the product in
 * `ProductDetailController`, which may still lack them when the form is already there.
 */
import { useUser } from '#/appConfig/useScope'
import { useController } from '#/core/ChangeNotifier'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Skeleton } from '#/core/components/Skeleton'
import { closeKeyboard } from '#/core/functions/closeKeyboard'
import { trackAndOpenSimilarProduct } from '#/products/controllers/product/openSimilarProduct'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { StockAlertController } from '#/products/controllers/product/StockAlertController'
import { Block } from '../Block'
import { Alternatives } from './Alternatives'
import styles from './OutOfStockBlock.module.css'

type Props = { controller: ProductDetailController }

/** Recommends other products while this one is sold out, and offers to tell the customer when it is back. */
export function OutOfStockBlock({ controller }: Props) {
  const { product } = controller
  if (!product) return null
  // The skeleton depends on `similarProducts` being absent, not on its length: an empty list
  // counts as an answer and removes the skeleton.
  return (
    <>
      <Block>
        <StockAlert productId={product.productId} />
      </Block>
      {!product.similarProducts && <Skeleton height={297} />}
      <Alternatives
        similarProduct={product.outOfLineSimilar}
        similarProducts={product.similarProducts}
        onOpenSimilar={trackAndOpenSimilarProduct}
      />
    </>
  )
}

/** A form for customers who want an e-mail when the product is available again. */
function StockAlert({ productId }: { productId: number }) {
  // draws the form again when the customer's name and e-mail address become known
  useUser()
  // The inputs are controlled, so a value that `setFields` doesn't store would vanish from its
  // field.
  const { name, email, receiveOffers, errorMessage, isSaving, setFields, setReceiveOffers, saveAlert } = useController(
    () => new StockAlertController(productId),
  )
  // `noValidate` turns off the browser's own checks, so even an empty or malformed address reaches
  // `saveAlert`; what goes wrong is told through `errorMessage`.
  return (
    <>
      <form
        className={styles.form}
        noValidate
        onSubmit={event => {
          // Without this the browser would submit the form itself and load a page anew, which
          // would lose the state of the app.
          event.preventDefault()
          closeKeyboard()
          // Nothing waits for this promise; `isSaving` and `errorMessage` tell the form how the
          // request is going.
          void saveAlert()
        }}
      >
        <div>
          <h2>Avisa-me quando chegar</h2>
          <p>Notificaremos quando o produto estiver disponível.</p>
        </div>
        <DefaultTextFormFild
          label="Nome"
          autoComplete="name"
          enterKeyHint="next"
          value={name}
          onChange={name => setFields({ name })}
        />
        <DefaultTextFormFild
          label="Endereço de e-mail"
          autoComplete="email"
          inputMode="email"
          value={email}
          onChange={email => setFields({ email })}
        />
        {errorMessage && (
          <p role="alert" className={styles.error}>
            {errorMessage}
          </p>
        )}
        <ButtonOutilneWidget type="submit" isBusy={isSaving}>
          Enviar
        </ButtonOutilneWidget>
        <label className={styles.offers}>
          <input type="checkbox" checked={receiveOffers} onChange={() => setReceiveOffers(!receiveOffers)} />
          Desejo receber ofertas exclusivas
        </label>
      </form>
      {isSaving && <LoadWidget isVeil message="Aguarde..." />}
    </>
  )
}

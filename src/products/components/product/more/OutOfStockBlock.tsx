import { useNotifier } from '#/core/ChangeNotifier'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { closeKeyboard } from '#/core/functions/closeKeyboard'
import { reportAndOpenSimilar } from '#/products/controllers/product/openSimilar'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { Block } from '../Block'
import { Alternatives } from './Alternatives'
import styles from './OutOfStockBlock.module.css'
import { Regret } from './Regret'

type Props = { controller: ProductDetailController }

/** In place of the buying blocks while the product is sold out. */
export function OutOfStockBlock({ controller }: Props) {
  const { product } = controller
  if (!product) return null
  return (
    <>
      <Block className={styles.alert}>
        <Regret>Que pena! Produto sem estoque</Regret>
        <StockAlert controller={controller} />
      </Block>
      <Alternatives
        similarProduct={product.outOfLineSimilar}
        similarProducts={product.similarProducts}
        onOpenSimilar={reportAndOpenSimilar}
      />
    </>
  )
}

/** The store writes to whoever leaves an address here. */
function StockAlert({ controller }: Props) {
  const name = useNotifier(controller.alertName)
  const email = useNotifier(controller.alertEmail)
  return (
    <form
      className={styles.form}
      noValidate
      onSubmit={event => {
        event.preventDefault()
        closeKeyboard()
        void controller.saveReceiveOffers()
      }}
    >
      <div>
        <h2>Avisa-me quando chegar</h2>
        <p>Notificaremos quando o produto estiver disponível.</p>
      </div>
      <DefaultTextFormFild
        label="Nome"
        autoComplete="name"
        value={name.value}
        onChange={text => {
          name.value = text
        }}
      />
      <DefaultTextFormFild
        label="Endereço de e-mail"
        autoComplete="email"
        inputMode="email"
        value={email.value}
        onChange={text => {
          email.value = text
        }}
      />
      {controller.hasAlertError && (
        <p role="alert" className={styles.error}>
          {controller.alertErrorMessage}
        </p>
      )}
      <ButtonBackgroundColorWidget type="submit" height={56} isBusy={controller.isSavingStockAlert}>
        Enviar
      </ButtonBackgroundColorWidget>
      <label className={styles.offers}>
        <input type="checkbox" checked={controller.receiveOffers} onChange={controller.setReceiveOffers} />
        Desejo receber ofertas exclusivas
      </label>
    </form>
  )
}

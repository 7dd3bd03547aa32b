/*
 * Shows the ways to pay for a product as a row of buttons with the details of the chosen one
 * below. The forms table ties each way to its title, icon and detail component, so the page itself
 * has no case distinctions apart from whether Pix is offered. Card payment lists the instalment
 * plans, whereas Pix and billet share one layout with the cash price.
 */
import { Barcode, Check, CreditCard } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Data } from '#/appConfig/Data'
import { PixMark } from '#/core/components/icons/PixMark'
import { TopBar } from '#/core/components/TopBar'
import { type InstallmentsModel, installmentInterest } from '#/core/models/InstallmentsModel'
import { formatMoney } from '#/core/utils/money'
import { Block } from '#/products/components/product/Block'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import styles from './PaymentProductPage.module.css'
import texts from './texts.module.css'

type Props = { product: ProductDetailModel }

/**
 * Plans, Pix and Billet can be used before their definitions because function declarations are
 * hoisted. As const arrow functions they would throw here while the module loads.
 */
const forms = {
  card: { title: 'Cartão \n de Crédito', icon: <CreditCard size={24} aria-hidden />, Detail: Plans },
  pix: { title: 'Pix', icon: <PixMark size={24} />, Detail: Pix },
  billet: { title: 'Boleto', icon: <Barcode size={24} aria-hidden />, Detail: Billet },
}

/** The ways to pay for the product, with all instalment plans. */
export function PaymentProductPage({ product }: Props) {
  // Card is a fitting start because it is in both lists of buttons below.
  const [selected, setSelected] = useState<keyof typeof forms>('card')
  // Pix needs both the setting in the configuration and a product that is not from the
  // marketplace.
  const hasPix = Data.genericConfig.bitPix && !product.marketplace
  // "as const" keeps the names as literal types; as plain strings they could not index forms or be
  // passed to setSelected.
  const formNames = hasPix ? (['card', 'pix', 'billet'] as const) : (['card', 'billet'] as const)
  // The capital letter makes JSX treat the variable as a component and not as an HTML tag.
  const { Detail } = forms[selected]
  return (
    <>
      <TopBar title="Formas de Pagamento" />
      <main className={texts.page}>
        <div className={styles.forms}>
          {formNames.map(name => (
            <button key={name} type="button" aria-pressed={name === selected} onClick={() => setSelected(name)}>
              {forms[name].icon}
              {forms[name].title}
              {name === selected && <Check className={styles.badge} strokeWidth={4} aria-hidden />}
            </button>
          ))}
        </div>
        <Detail product={product} />
      </main>
    </>
  )
}

/**
 * Keeps the order of the product's plans. The number of instalments is the key, so two plans must
 * not have the same number.
 */
function Plans({ product }: Props) {
  return (
    <ol className={styles.plans}>
      {product.installments.map(plan => (
        <li key={plan.quantidadeParcelas}>
          <p className={styles.plan}>
            <span>
              {plan.quantidadeParcelas}x de {formatMoney(plan.valorParcela)}
            </span>
            <span>{formatMoney(plan.valorTotal)}</span>
          </p>
          <PlanNote plan={plan} hasDiscount={product.percentage > 0} />
        </li>
      ))}
    </ol>
  )
}

/**
 * A discount takes precedence over the interest text. For example, a single payment of R$ 699,90
 * with a discount of 60 shows "Desconto R$ 60,00", while a plan of 12 x 71,81 = 861,72 without a
 * discount shows its interest of 1.99%.
 */
function PlanNote({ plan, hasDiscount }: { plan: InstallmentsModel; hasDiscount: boolean }) {
  const { valorDescontoParcela: discount, porcentagemJurosParcela: rate } = plan
  if (hasDiscount && discount > 0) {
    return (
      <p className={styles.note} data-saves>
        Desconto {formatMoney(discount)}
      </p>
    )
  }
  // A negative rate means no note at all; zero still gets one.
  if (rate < 0) return null
  return <p className={styles.note}>{installmentInterest(rate)}</p>
}

function Pix({ product }: Props) {
  return (
    <PaymentInFull product={product}>
      <p>Pague com Pix em qualquer dia e a qualquer hora!</p>
      <p>O pagamento é instantâneo, prático e pode ser feito em poucos segundos. É muito rápido e seguro.</p>
    </PaymentInFull>
  )
}

function Billet({ product }: Props) {
  return (
    <PaymentInFull product={product}>
      <p>
        O boleto será gerado após a finalização de sua compra. Imprima e pague no banco ou pague pela internet utilizando o código
        de barras do boleto.
      </p>
    </PaymentInFull>
  )
}

/**
 * Takes the price from product.value for both ways, so Pix and billet show the same amount. As an
 * arrow function it is not hoisted, which is fine because it is read only when one of them
 * renders.
 */
const PaymentInFull = ({ product, children }: Props & { children: ReactNode }) => (
  <Block className={texts.text}>
    <b className={styles.price}>{formatMoney(product.value)}</b>
    {children}
  </Block>
)

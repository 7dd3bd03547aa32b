/*
 * Draws the week's offers as a row of cards, or placeholders while offers may still come. The
 * outer component reads the home's state and decides between cards, placeholders and nothing. It
 * also works out what concerns the row as a whole and hands it to each `Offer` as plain flags.
 */
import { memo } from 'react'
import { hasSavedConfigurations } from '#/appConfig/ConfigRepository'
import { Data } from '#/appConfig/Data'
import { Points } from '#/core/components/Points'
import { ProductImage } from '#/core/components/ProductImage'
import { Skeleton } from '#/core/components/Skeleton'
import { formatMoney } from '#/core/utils/money'
import { trackAndOpenProduct } from '#/home/controllers/openShelfProduct'
import type { ProductShowCaseModel } from '#/home/models/ProductShowCaseModel'
import { Card, CardTitle } from '#/products/components/card/Card'
import { OldPrice } from '#/products/components/card/prices'
import { ZunoFromProductCard } from '#/products/components/card/ZunoFromProductCard'
import { Block } from './Block'
import { FreeShipping, hasFreeShipping } from './FreeShipping'
import styles from './ListOffersOfTheWeekWidget.module.css'
import { Row, RowSkeleton } from './Row'
import { useHomeValue } from './useHomeValue'

export function ListOffersOfTheWeekWidget() {
  const offers = useHomeValue(home => home.listOffersOfTheWeek)
  // Counts as loading until both the home and its lower part are there.
  const isLoading = useHomeValue(home => home.isLoading || !home.isLowerHomeLoaded)
  // these offers are recommendations: on the very first start, the app doesn't know yet whether the store has any, so expect them
  const areOffersExpected = isLoading && (Data.genericConfig.utilizarVitrineChaordicHome || !hasSavedConfigurations())
  // Offers are expected only during loading, so the placeholders disappear by themselves if the
  // home finishes without any. Offers that are already there are shown even while loading goes on.
  if (!offers.length && !areOffersExpected) return null
  const hasStrip = offers.some(hasFreeShipping)
  return (
    <Block title="Ofertas da Semana">
      {offers.length ? (
        <Row items={offers} width={255}>
          {(offer, index) => <Offer offer={offer} isFirst={index < 2} hasStrip={hasStrip} />}
        </Row>
      ) : (
        <RowSkeleton width={255}>
          <Skeleton height="calc(357px + 12px * var(--wide))" radius={12} />
        </RowSkeleton>
      )}
    </Block>
  )
}

interface OfferProps {
  offer: ProductShowCaseModel
  /** True if the offer is visible without scrolling. Its picture loads first. */
  isFirst: boolean
  /** True if any offer of the row has a strip about free shipping. The other cards then leave space for it, so that all align. */
  hasStrip: boolean
}

/**
 * Gets flags instead of the whole list, so `memo` can skip a card whose offer and flags are
 * unchanged. Unlike in `CardProductShowCase`, a card here can show both the free shipping strip
 * and the Zuno line.
 */
const Offer = memo(({ offer, isFirst, hasStrip }: OfferProps) => {
  // The markup below cuts this text by position, so it must start with "R$" and end with a comma
  // and two digits. "R$ 1.299,90" becomes "R$", " 1.299" and ",90".
  const price = formatMoney(offer.billetPrice)
  return (
    <Card>
      {hasFreeShipping(offer) ? <FreeShipping product={offer} isFilled /> : hasStrip && <span className={styles.noStrip} />}
      <div className={styles.text}>
        <CardTitle onOpen={() => trackAndOpenProduct(offer, { termPrice: offer.preco, seller: 'KVO' })}>{offer.name}</CardTitle>
        <OldPrice amount={offer.precoDe} discount={Math.floor(offer.descontoPromocao)} />
        {/* "R$" and the cents are smaller than the rest */}
        <p className={styles.price}>
          <small>{price.slice(0, 2)}</small>
          {price.slice(2, -3)}
          <small>{price.slice(-3)}</small>
        </p>
        <p className={styles.installments}>{renderInstallments(offer)}</p>
        <Points kind="home" points={offer.pontosAVista} />
      </div>
      <ProductImage src={offer.image} alt="" ratio={255 / 170} isFirst={isFirst} className={styles.picture} />
      {offer.entregaZuno && <ZunoFromProductCard />}
    </Card>
  )
})

/**
 * Builds the line about paying in instalments. With `bitPMA` the plan is marked "SEM JUROS" and no
 * total is shown; otherwise the total comes before the plan.
 */
function renderInstallments({ bitPMA, installmentPaymentQuantity: count, installmentPaymentValue, preco }: ProductShowCaseModel) {
  const plan = (
    <>
      em até <b>{count}x</b> de <b>{formatMoney(installmentPaymentValue)}</b>
    </>
  )
  if (bitPMA) {
    return (
      <>
        ou {plan} <b className={styles.free}>SEM JUROS</b>
      </>
    )
  }
  // For 10 instalments of 50 and a `preco` of 450, the line starts with 450. With a single
  // instalment, its own value is the total, so that both amounts in the line agree.
  const total = count > 1 ? preco : installmentPaymentValue
  return (
    <>
      ou <b>{formatMoney(total)}</b> {plan}
    </>
  )
}

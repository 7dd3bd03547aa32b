/*
 * Shows the weekly offers held in the home store as one sideways row. Offers at hand go to Row,
 * which mounts more cards as the customer scrolls. With none, placeholders stand in while offers
 * may still come, and otherwise the whole block is left out. Whether a free-shipping strip occurs
 * is worked out once for the shelf and passed to each card, so that their contents line up.
 */
import { memo } from 'react'
import { hasLast } from '#/appConfig/ConfigRepository'
import { Data } from '#/appConfig/Data'
import { Points } from '#/core/components/Points'
import { ProductImage } from '#/core/components/ProductImage'
import { Skeleton } from '#/core/components/Skeleton'
import { money } from '#/core/utils/money'
import { Card, Name } from '#/products/components/card/Card'
import { OldPrice } from '#/products/components/card/prices'
import { ZunoFromProductCard } from '#/products/components/card/ZunoFromProductCard'
import { openReference } from '#/products/controllers/home/openShelfProduct'
import type { ProductShowCaseModel } from '#/products/models/home/ProductShowCaseModel'
import { Block } from './Block'
import { FreeShipping, isSentFree } from './delivery'
import styles from './ListOffersOfTheWeekWidget.module.css'
import { ExpectedRow, Row } from './Row'
import { useHome } from './useHome'

/** The offers of the week: the first products that a customer sees. */
export function ListOffersOfTheWeekWidget() {
  const offers = useHome(home => home.listOffersOfTheWeek)
  // Stays true while the lower part of the home is not there, even if the store's own isLoading is
  // already false.
  const isLoading = useHome(home => home.isLoading || !home.isLowerHomeThere)
  // only the recommendation service has such offers; on the first start of all nobody knows yet whether it is asked
  const areExpected = isLoading && (Data.genericConfig.utilizarVitrineChaordicHome || !hasLast())
  // Offers win over loading: those already in the store are shown while a load is still running.
  if (!offers.length && !areExpected) return null
  // Looks at the whole list, including offers that Row hasn't mounted yet, so that drawn cards
  // don't shift when a free one scrolls in.
  const hasStrip = offers.some(isSentFree)
  return (
    <Block title="Ofertas da Semana">
      {offers.length ? (
        <Row items={offers} width={255}>
          {(offer, place) => <Offer offer={offer} isFirst={place < 2} hasStrip={hasStrip} />}
        </Row>
      ) : (
        <ExpectedRow width={255}>
          <Skeleton height="calc(357px + 12px * var(--wide))" radius={12} />
        </ExpectedRow>
      )}
    </Block>
  )
}

interface OfferProps {
  offer: ProductShowCaseModel
  isFirst: boolean
  /** One of the neighbours is sent free and says so in a strip: the others keep its room. */
  hasStrip: boolean
}

/**
 * Row calls its children again each time it adds cards. Thanks to memo, a card already drawn skips
 * that render while its offer object and both flags stay the same.
 */
const Offer = memo(({ offer, isFirst, hasStrip }: OfferProps) => {
  // Cut by position below: two characters of currency sign, the whole amount, then three for the
  // cents. A text such as "R$ 1.299,90" becomes "R$", " 1.299" and ",90", so another format of
  // money would break the cuts.
  const price = money(offer.billetPrice)
  return (
    <Card>
      {isSentFree(offer) ? <FreeShipping product={offer} isFilled /> : hasStrip && <span className={styles.noStrip} />}
      <div className={styles.text}>
        <Name onOpen={() => openReference(offer, offer.preco, 'KVO')}>{offer.name}</Name>
        <OldPrice amount={offer.precoDe} discount={Math.floor(offer.descontoPromocao)} />
        <p className={styles.price}>
          <small>{price.slice(0, 2)}</small>
          {price.slice(2, -3)}
          <small>{price.slice(-3)}</small>
        </p>
        <p className={styles.installments}>{installments(offer)}</p>
        <Points kind="home" points={offer.pontosAVista} />
      </div>
      <ProductImage src={offer.image} alt="" ratio={255 / 170} isFirst={isFirst} className={styles.picture} />
      {offer.entregaZuno && <ZunoFromProductCard />}
    </Card>
  )
})

/**
 * Words the instalment line. With bitPMA it reads "ou em até 10x de R$ 129,90 SEM JUROS". Without
 * it, the total comes first: "ou R$ 1.299,00 em até 10x de R$ 129,90". For fewer than two
 * instalments that total is the instalment's value instead of preco.
 */
function installments({ bitPMA, installmentPaymentQuantity: count, installmentPaymentValue, preco }: ProductShowCaseModel) {
  const value = <b>{money(installmentPaymentValue)}</b>
  const times = (
    <>
      em até <b>{count}x</b> de {value}
    </>
  )
  if (!bitPMA)
    return (
      <>
        ou {count < 2 ? value : <b>{money(preco)}</b>} {times}
      </>
    )
  return (
    <>
      ou {times} <b className={styles.free}>SEM JUROS</b>
    </>
  )
}

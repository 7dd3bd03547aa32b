import { MapPinOff, Search } from 'lucide-react'
import { useRef, useState } from 'react'
import { useUser } from '#/appConfig/useScope'
import { getShippingZipCode } from '#/checkout/controllers/cart/getShippingZipCode'
import { BusyButton } from '#/core/components/BusyButton'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Skeleton } from '#/core/components/Skeleton'
import { applyMask, getFieldMask, masks } from '#/core/utils/masks'
import { calculateShipping as calculateShippingOrSetError } from '#/products/controllers/product/calculateShipping'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { Block } from '../Block'
import { DeliveryWays } from './DeliveryWays'
import styles from './FreightSimulation.module.css'

/** Shows how the product can be delivered to a postal code, when and at what price. */
export function FreightSimulation({ controller }: { controller: ProductDetailController }) {
  const { isCalculatingShipping, freightDetail, freightError, lastFreightRequest } = controller
  // draws the form again when the customer's postal code becomes known
  useUser()
  const [typedZipCode, setTypedZipCode] = useState<string>()
  const zipCode = typedZipCode ?? applyMask(lastFreightRequest?.zipCode ?? getShippingZipCode(), masks.zipCode)
  /** True from the tap on the search button, or on the keyboard's search key, until the customer types again. */
  const [isSubmitted, setSubmitted] = useState(false)
  const isComplete = zipCode.length === masks.zipCode.length
  const isAnswerExpected = isSubmitted && isComplete
  const answer = useRef<HTMLDivElement>(null)

  function submitZipCode() {
    // Keep the postal code in the field, even if it is only the suggested one: after a failure, the text below is about this code.
    setTypedZipCode(zipCode)
    setSubmitted(true)
    if (isComplete) focusAnswerArea()
    // for an incomplete postal code, this sends no request, but replaces the old answer with the error text below the field
    return calculateShippingOrSetError(controller, zipCode)
  }

  /** Closes the phone's keyboard, and lets screen readers read out the answer when it arrives. */
  function focusAnswerArea() {
    answer.current?.focus({ preventScroll: true })
  }

  /** Calculates the freight for the current quantity, and for the postal code in the field if the customer has changed it. */
  function refreshFreight() {
    if (isComplete) return submitZipCode()
    // An unfinished postal code has no freight. So put the one of the last request back into the field, and use that.
    const { zipCode: lastZipCode } = controller.lastFreightRequest!
    setTypedZipCode(applyMask(lastZipCode, masks.zipCode))
    setSubmitted(true)
    focusAnswerArea()
    return calculateShippingOrSetError(controller, lastZipCode)
  }

  return (
    <Block heading="Consultar prazo e valor do frete">
      <DefaultTextFormFild
        label="CEP"
        inputMode="numeric"
        enterKeyHint="search"
        autoComplete="postal-code"
        mask={getFieldMask(masks.zipCode)}
        value={zipCode}
        error={isSubmitted && !isComplete ? freightError : null}
        onChange={text => {
          setTypedZipCode(text)
          setSubmitted(false)
        }}
        onEditingComplete={() => void submitZipCode()}
        suffix={
          <BusyButton
            className={styles.search}
            aria-label="Calcular frete"
            isBusy={isCalculatingShipping}
            onClick={submitZipCode}
          >
            <Search size={20} aria-hidden />
          </BusyButton>
        }
      />
      <p className={styles.example}>ex: 12345-789</p>
      <div ref={answer} className={styles.answer} role="status" tabIndex={-1}>
        {freightDetail && <DeliveryWays controller={controller} freight={freightDetail} onRefresh={refreshFreight} />}
        {/* takes its space right after the tap, so that the page doesn't move when the answer arrives */}
        {!freightDetail && isAnswerExpected && isCalculatingShipping && <FreightSkeleton controller={controller} />}
        {!freightDetail && isAnswerExpected && !isCalculatingShipping && (
          <p className={styles.failure}>
            <MapPinOff size={32} aria-hidden />
            {freightError}
          </p>
        )}
      </div>
    </Block>
  )
}

/** Keeps the place of the ways of delivery while they are loading. It is about as high, so that the page doesn't move later. */
const FreightSkeleton = ({ controller: { product } }: { controller: ProductDetailController }) => (
  <div className={styles.expected}>
    <Skeleton height={40} />
    {product?.expressDelivery && <Skeleton height={170} />}
    <Skeleton height={95} />
    {!product?.marketplace && <Skeleton height={130} />}
  </div>
)

import { MapPinOff, Search } from 'lucide-react'
import { useRef, useState } from 'react'
import { useUser } from '#/appConfig/useScope'
import { getCartZipCode } from '#/checkout/controllers/cart/getCartZipCode'
import { BusyButton } from '#/core/components/BusyButton'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Skeleton } from '#/core/components/Skeleton'
import { applyMask, fieldMask, masks } from '#/core/utils/masks'
import { calculateShipping } from '#/products/controllers/product/calculateShipping'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { Block } from '../Block'
import { DeliveryWays } from './DeliveryWays'
import styles from './FreightSimulation.module.css'

/** How the product gets to a postal code. */
export function FreightSimulation({ controller }: { controller: ProductDetailController }) {
  const { isCalculatingShipping, freightDetail, freightError, lastFreightRequest } = controller
  // who the customer is, and where they have asked for before, may be known only later
  useUser()
  const [typed, setTyped] = useState<string>()
  const zipCode = typed ?? applyMask(lastFreightRequest?.zipCode ?? getCartZipCode(), masks.zipCode)
  /** From the tap until the customer types again. */
  const [isAsked, setAsked] = useState(false)
  const isComplete = zipCode.length === masks.zipCode.length
  const answer = useRef<HTMLDivElement>(null)

  function simulate() {
    setAsked(true)
    return isComplete ? ask(zipCode) : calculateShipping(controller, zipCode)
  }

  function ask(zipCode?: string) {
    // the keyboard closes, and the answer is read out
    answer.current?.focus({ preventScroll: true })
    return calculateShipping(controller, zipCode)
  }

  return (
    <Block heading="Consultar prazo e valor do frete">
      <DefaultTextFormFild
        label="CEP"
        inputMode="numeric"
        enterKeyHint="search"
        autoComplete="postal-code"
        mask={fieldMask(masks.zipCode)}
        value={zipCode}
        error={isAsked && !isComplete ? freightError : null}
        onChange={text => {
          setTyped(text)
          setAsked(false)
        }}
        onEditingComplete={() => void simulate()}
        suffix={
          <BusyButton className={styles.search} aria-label="Calcular frete" isBusy={isCalculatingShipping} onClick={simulate}>
            <Search size={20} aria-hidden />
          </BusyButton>
        }
      />
      <p className={styles.example}>ex: 12345-789</p>
      <div ref={answer} className={styles.answer} role="status" tabIndex={-1}>
        {freightDetail ? (
          <DeliveryWays controller={controller} freight={freightDetail} onRefresh={() => ask()} />
        ) : (
          // opens with the tap, not with the answer: what stands below must not jump by itself
          isAsked &&
          isComplete &&
          (isCalculatingShipping ? (
            <FreightSkeleton controller={controller} />
          ) : (
            <p className={styles.failure}>
              <MapPinOff size={32} aria-hidden />
              {freightError}
            </p>
          ))
        )}
      </div>
    </Block>
  )
}

/** About as high as the answer will be. */
const FreightSkeleton = ({ controller: { product } }: { controller: ProductDetailController }) => (
  <div className={styles.expected}>
    <Skeleton height={40} />
    {product?.expressDelivery && <Skeleton height={170} />}
    <Skeleton height={95} />
    {!product?.marketplace && <Skeleton height={130} />}
  </div>
)

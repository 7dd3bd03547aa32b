import { type ReactNode, useState } from 'react'
import { useCheckout } from '#/appConfig/useScope'
import { DefaultBottomContainerPay } from '#/core/components/DefaultBottomContainerPay'
import { DefaultButtonBuy } from '#/core/components/DefaultButtonBuy'
import { BottomPullArrowButton } from './BottomPullArrowButton'
import styles from './CheckoutBar.module.css'
import { BottomDiscount } from './totals'

type Props = {
  links?: ReactNode
  /** Visible only while the bar is expanded. */
  details: ReactNode
  /** The freight, if it should always be visible. Otherwise it belongs into `details`. */
  shipping?: ReactNode
  /** What a voucher takes off: see `getShownDiscount`. Shown below the `shipping`. */
  voucherDiscount?: number
  /** The totals. Unlike the `details`, they stay visible while the bar is collapsed. */
  children?: ReactNode
  /** If missing, there is no button. */
  buttonLabel?: string
  /** If missing, the button is disabled. */
  onContinue?: () => unknown
  /** True while the bar still shows old amounts, because the new ones are loading or couldn't be loaded. */
  isBusy?: boolean
}

/** The bar at the bottom of a checkout step. It is hidden until the products of the cart are loaded. */
export function CheckoutBar({
  links,
  details,
  shipping,
  voucherDiscount = 0,
  children,
  buttonLabel,
  onContinue,
  isBusy = false,
}: Props) {
  const [isExpanded, setExpanded] = useState(false)
  const { resumeOrderModel, isVoucher } = useCheckout()
  if (!resumeOrderModel?.items.length) return null
  return (
    <DefaultBottomContainerPay>
      <BottomPullArrowButton isExpanded={isExpanded} onClick={() => setExpanded(!isExpanded)} />
      <div className={styles.figures} data-is-closed={!isExpanded || undefined} aria-busy={isBusy}>
        {links && (
          <>
            {links}
            <hr />
          </>
        )}
        {isExpanded && (
          <>
            {details}
            {(shipping || children) && <hr />}
          </>
        )}
        {shipping && (
          <>
            {shipping}
            {isExpanded && isVoucher && (
              <>
                <hr />
                <BottomDiscount label="Vale Compra" value={voucherDiscount} />
              </>
            )}
            <hr />
          </>
        )}
        {children && (
          <div className={styles.totals} aria-live="polite" aria-atomic>
            {children}
          </div>
        )}
      </div>
      {buttonLabel && <DefaultButtonBuy text={buttonLabel} onPressed={onContinue} />}
    </DefaultBottomContainerPay>
  )
}

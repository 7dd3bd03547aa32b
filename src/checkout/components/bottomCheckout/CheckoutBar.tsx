import { type ReactNode, useState } from 'react'
import { useCheckout } from '#/appConfig/useScope'
import { DefaultBottomContainerPay } from '#/core/components/DefaultBottomContainerPay'
import { DefaultButtonBuy } from '#/core/components/DefaultButtonBuy'
import { BottomPullArrowButton } from './BottomPullArrowButton'
import styles from './CheckoutBar.module.css'
import { BottomDiscount } from './totals'

type Props = {
  /** Links above the figures. */
  links?: ReactNode
  /** What the pulled tab shows: mostly `<BottomDetails>`. */
  details: ReactNode
  /** A `<BottomShipping>` that stays when the bar is closed; where it goes with the rest, it stands in `details`. */
  shipping?: ReactNode
  /** The most that a voucher, which then stands below the freight, can take off. */
  maxDiscount?: number
  /** The totals, always there. */
  children?: ReactNode
  /** Without one there is no button. */
  buttonLabel?: string
  /** Without one the button is dead. */
  onContinue?: () => unknown
  /** The figures are about to change. */
  isBusy?: boolean
}

/** The bar at the foot of a checkout step. Nothing before the server has told what the cart holds. */
export function CheckoutBar({ links, details, shipping, maxDiscount, children, buttonLabel, onContinue, isBusy = false }: Props) {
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
                <BottomDiscount label="Vale Compra" maxDiscount={maxDiscount} />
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

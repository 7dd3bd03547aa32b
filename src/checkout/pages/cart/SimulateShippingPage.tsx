/*
 * Takes a postal code, lets the controller simulate the freight and shows the options found in the
 * checkout's shared order summary. Until there is a result for the code searched, the page shows
 * placeholders during the simulation and otherwise nothing. "Continuar" just closes the page.
 */
import { useRef } from 'react'
import { useCheckout } from '#/appConfig/useScope'
import { FormSimulateZip } from '#/checkout/components/cart/FormSimulateZip'
import { SimulateShippingOptions } from '#/checkout/components/cart/SimulateShippingOptions'
import { SimulateShippingController } from '#/checkout/controllers/cart/SimulateShippingController'
import { useController } from '#/core/ChangeNotifier'
import { DefaultBottomContainerPay } from '#/core/components/DefaultBottomContainerPay'
import { DefaultButtonBuy } from '#/core/components/DefaultButtonBuy'
import { Skeleton } from '#/core/components/Skeleton'
import { TopBar } from '#/core/components/TopBar'
import { pop } from '#/routes/stack'
import styles from './CartPage.module.css'

/** Shows how much the delivery to a postal code would cost. This doesn't change the delivery of the order. */
export function SimulateShippingPage() {
  const controller = useController(() => new SimulateShippingController())
  // Other steps share this summary, so it may be null or belong to another postal code. That is
  // why `hasShippingForSearchedZipCode` must also be true before it is shown.
  const { resumeOrderModel } = useCheckout()
  // This element stays mounted while its content changes, because screen readers reliably announce
  // only changes within a `status` region that already exists. Its `tabIndex` of -1 lets code
  // focus a `<div>` without adding a stop for the Tab key.
  const result = useRef<HTMLDivElement>(null)

  function focusResultAndSimulateShipping() {
    // this closes the keyboard, and a screen reader reads out the result when it arrives
    result.current?.focus({ preventScroll: true })
    void controller.saveZipCodeAndSimulateShipping()
  }

  return (
    <>
      <TopBar title="Simule o Frete" />
      <main className={styles.page}>
        <FormSimulateZip controller={controller} onSearch={focusResultAndSimulateShipping} />
        <div ref={result} className={styles.answer} role="status" tabIndex={-1}>
          {controller.hasShippingForSearchedZipCode && resumeOrderModel ? (
            <SimulateShippingOptions resume={resumeOrderModel} />
          ) : (
            controller.isSimulating && (
              <>
                <Skeleton height={109} radius={12} />
                <Skeleton height={107} radius={12} />
              </>
            )
          )}
        </div>
      </main>
      <DefaultBottomContainerPay>
        <DefaultButtonBuy text="Continuar" onPressed={pop} />
      </DefaultBottomContainerPay>
    </>
  )
}

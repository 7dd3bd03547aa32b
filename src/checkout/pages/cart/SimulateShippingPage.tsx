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

/** What the cart's freight would be at a postal code. Nothing is chosen here. */
export function SimulateShippingPage() {
  const controller = useController(() => new SimulateShippingController())
  const { resumeOrderModel } = useCheckout()
  const answer = useRef<HTMLDivElement>(null)

  function search() {
    // the keyboard closes, and the answer is read out
    answer.current?.focus({ preventScroll: true })
    void controller.search()
  }

  return (
    <>
      <TopBar title="Simule o Frete" />
      <main className={styles.page}>
        <FormSimulateZip controller={controller} onSearch={search} />
        <div ref={answer} className={styles.answer} role="status" tabIndex={-1}>
          {controller.isResultForSearch && resumeOrderModel ? (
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

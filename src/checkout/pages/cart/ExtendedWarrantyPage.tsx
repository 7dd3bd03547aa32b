/*
 * Explains the extended warranty and lists the products for which the customer can choose one.
 * Each product and the bottom bar get the same `ExtendedWarrantyController`, so they work on the
 * same choices. The number of instalments comes from the order summary in the checkout's shared
 * state.
 */
import { ShieldCheck } from 'lucide-react'
import { useCheckout } from '#/appConfig/useScope'
import { BottomExtendedWarranty } from '#/checkout/components/cart/BottomExtendedWarranty'
import { ExtendedWarrantyProduct } from '#/checkout/components/cart/ExtendedWarrantyProduct'
import { WarrantyComparison } from '#/checkout/components/cart/WarrantyComparison'
import { ExtendedWarrantyController } from '#/checkout/controllers/cart/ExtendedWarrantyController'
import { useController } from '#/core/ChangeNotifier'
import { TopBar } from '#/core/components/TopBar'
import { useItemsInBatches } from '#/core/components/useItemsInBatches'
import { VideoPlayer } from '#/core/components/VideoPlayer'
import { Environment } from '#/core/settings'
import styles from './ExtendedWarrantyPage.module.css'

/** Offers extended warranties between the cart and the delivery step. `CartController` decides whether this page opens. */
export function ExtendedWarrantyPage() {
  // Passed as a function, so that the hook decides when to create the controller. A plain `new`
  // here would create another one at each render.
  const controller = useController(() => new ExtendedWarrantyController())
  const { resumeOrderModel } = useCheckout()
  // Draws long lists in batches of 4 to keep the first render short. The result can be shorter
  // than `controller.items`, so whatever concerns all the products must read the controller and
  // not this list.
  const items = useItemsInBatches(controller.items, 4)
  // The title in the bar is for screen readers only, as the first heading shows the same words.
  // Without an order summary, the products get an instalment count of 0.
  return (
    <>
      <TopBar title={<span className="sr-only">Garantia estendida</span>} />
      <main className={styles.page}>
        <section className={styles.text}>
          <h2>
            <ShieldCheck size={28} aria-hidden />
            garantia estendida
          </h2>
          <p>
            O <b>Seguro que Garante</b>, após o término da garantia do fabricante, o conserto ou troca de produtos caso apresentem
            defeitos.
          </p>
          <h3>Como funciona?</h3>
          <p>
            Basta adquirir a garantia na hora da compra e ela passa a valer assim que a garantia do fabricante termina, garantindo
            as mesmas coberturas e exclusões oferecidas pela garantia original do fornecedor.
          </p>
          <p>Escolha o melhor para seu produto e adquira também a Garantia Estendida!</p>
        </section>
        {items.map(item => (
          <ExtendedWarrantyProduct
            key={item.productId}
            item={item}
            controller={controller}
            installmentCount={resumeOrderModel?.warrantyInstallments ?? 0}
          />
        ))}
        <WarrantyComparison />
        <VideoPlayer address={Environment.warrantyVideo} title="Vídeo - Ficou com dúvida, saiba mais!" />
      </main>
      <BottomExtendedWarranty controller={controller} />
    </>
  )
}

/*
 * Tells the customer in which store to collect the order and under what conditions. It reads the
 * pickup choice and the store from the order's client data, and renders nothing for orders that
 * are delivered.
 */
import { Data } from '#/appConfig/Data'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { Panel } from '#/core/components/Panel'
import { AddressLines } from '#/user/components/address/AddressLines'
import styles from './finishOrder.module.css'

/** Explains how to pick the order up. The customer finds the QR code itself in their order list. */
export function FinishOrderCardQrcode({ order }: { order: FinishOrderModel }) {
  // The store is renamed here because the same object supplies both the name and the address
  // lines.
  const { isPickupChecked, establishmentPickupChecked: store } = order.orderInfoClient
  // All three are needed: a chosen pickup, a known store and the app's setting. The check for the
  // store also lets the code below read `store.name` without a further test.
  if (!isPickupChecked || !store || !Data.appConfig.showQRCodeRetira) return null
  return (
    <Panel title={<span className={styles.waiting}>Retire na Loja</span>}>
      <p>
        Você escolheu a opção de retirar o seu pedido em <b>nossa loja:</b>
      </p>
      <div>
        <b className={styles.waiting}>{store.name}</b>
        <AddressLines address={store} hasNeighborhood />
      </div>
      <p>Seu pedido poderá ser retirado após a confirmação de pagamento</p>
      <p>
        A compra só pode ser retirada pelo titular ou pela pessoa portadora do QR Code fornecido no “Minha Conta” no nosso app 📲
        ou “Seu Espaço” no nosso site. 💻
      </p>
      <p>Assim, que o produto estiver na loja, te avisamos.</p>
      <p>Não esqueça de conferir o horário de funcionamento da loja. 😉</p>
    </Panel>
  )
}

/*
 * Shows the billet of an order: its due date, its code and a button that opens it for printing. A
 * `BilletController` made for the order does the searching, reloading and opening, while the texts
 * themselves are read from the order. While a search runs, a loading message takes the place of
 * the code and the button.
 */
import { Printer } from 'lucide-react'
import { BilletController } from '#/checkout/controllers/finishOrder/BilletController'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { useController } from '#/core/ChangeNotifier'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { CodeToCopy } from '#/core/components/CodeToCopy'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import styles from './finishOrder.module.css'

export function FinishOrderCardPaymentBillet({ order }: { order: FinishOrderModel }) {
  const { isSearching, hasBillet, isOfMarketplace, reloadBillet, openBillet } = useController(() => new BilletController(order))
  // Read from the order at each render, so a value that changes in the order is only seen once
  // this component renders again.
  const { digitalLine, bank, urlBillet, dateExpiration, productsMkt } = order
  // One true condition is enough to offer the copy button. With a `bank`, with `productsMkt` and
  // with `isOfMarketplace` false, all three fail, and `digitalLine` is shown as plain text
  // instead. Without a `bank`, the first condition already holds, so the code can be copied
  // whatever the other two say. `CodeToCopy` gets a retry action only as long as `hasBillet` is
  // false.
  const canCopyCode = !bank || !productsMkt || isOfMarketplace
  return (
    <Panel>
      <div className={styles.sides}>
        <h2>Boleto à vista</h2>
        {dateExpiration && (
          <p>
            Vencimento
            <b>dia {dateExpiration}</b>
          </p>
        )}
      </div>
      <p className={styles.notice}>
        <b>Fique atento: </b>o banco tem o prazo de até 3 dias úteis para confirmar o pagamento do boleto. O prazo de entrega do
        produto começa a ser contado a partir dessa confirmação.
      </p>
      {isSearching ? (
        <LoadWidget message="Buscando boleto, aguarde..." />
      ) : (
        <>
          {canCopyCode ? (
            <CodeToCopy
              isWhole
              code={digitalLine}
              copiedLabel="Código Copiado"
              failureText="Falha ao copiar código"
              onRetry={hasBillet ? undefined : reloadBillet}
            />
          ) : (
            <p className={styles.notice}>{digitalLine}</p>
          )}
          {(bank || urlBillet) && (
            <>
              <ButtonOutilneWidget onClick={openBillet}>
                <Printer size={20} aria-hidden />
                Imprimir boleto
              </ButtonOutilneWidget>
              <p className={styles.small}>
                Você pode pagar seu boleto até o vencimento através do internet banking de sua preferência, qualquer agência
                bancária ou lotérica.
              </p>
            </>
          )}
        </>
      )}
    </Panel>
  )
}

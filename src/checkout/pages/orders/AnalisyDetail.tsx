/*
 * Renders one of two fixed explanations, chosen by the `text` parameter, between a common title
 * and a common closing sentence. Nothing is loaded.
 */
import { Panel } from '#/core/components/Panel'
import { TopBar } from '#/core/components/TopBar'
import styles from './information.module.css'
import type { OrdersPages } from './table'

/**
 * One element serves both texts, so the promised time can't differ between them.
 */
const hours = <b>48 horas</b>

/**
 * The keys are the values that the `text` parameter may take; a new one in the page table needs an
 * entry here.
 */
const texts = {
  analyseOrder: (
    <>
      <h2>Pedido em Análise</h2>
      <p>
        O pagamento do seu pedido foi aprovado. No entanto, seu pedido está atualmente passando por um processo de análise e
        poderá levar até {hours} para ser liberado.
      </p>
    </>
  ),
  analysePayment: (
    <>
      <h2>Pagamento em Análise</h2>
      <p>Geralmente este processo leva cerca de {hours} para ser concluído e é feito para garantir a segurança da sua compra.</p>
    </>
  ),
}

/** Explains why an order or its payment is still being checked. */
export const AnalisyDetail = ({ text }: OrdersPages['AnalisyDetail']) => (
  <>
    <TopBar title="Pagamento em Análise - Detalhes" />
    <main className="cards">
      <Panel>
        <div className={styles.text}>
          {texts[text]}
          <p>Caso necessário, entraremos em contato para confirmar informações.</p>
        </div>
      </Panel>
    </main>
  </>
)

/*
 * Renders fixed text in which a single configuration flag switches the parts about earning points.
 * The rules for spending show in either case. The amounts are only prose here: nothing in this
 * component calculates with them. As an example of how they combine, goods worth R$ 50,00 allow a
 * discount of at most 30%, R$ 15,00, which takes 1500 points.
 */
import { Data } from '#/appConfig/Data'
import { KudoraMark } from '#/core/components/icons/KudoraMark'
import { Panel } from '#/core/components/Panel'
import { TopBar } from '#/core/components/TopBar'
import styles from '#/user/components/kudora/kudora.module.css'

/** The rules of the loyalty points. If customers can't earn any at present, it shows only how to spend them. */
export function KudoraRegulation() {
  // Three blocks depend on this flag: the earning rules, the footnote on the credit date, and
  // notes 2 and 3. The `*` in the earning rules points to that footnote, so the two must appear
  // and vanish together. The `**` footnote and note 1 don't depend on the flag, so the numbering
  // still starts at 1 without the others.
  const { habilitaKudoraDeCliente: canEarnPoints } = Data.genericConfig
  return (
    <>
      <TopBar title="Meus Kudora" />
      <main className="cards">
        <Panel>
          <div className={styles.rules}>
            <KudoraMark size={48} style={{ margin: 'auto' }} />
            {canEarnPoints && (
              <>
                <h2>Regra para Ganho de Kudora</h2>
                <ul>
                  <li>Os pontos ganhos só poderão ser utilizados nos próximos pedidos.</li>
                  <li>Os pontos ganhos serão computados em 15 dias após a entrega do pedido.</li>
                  <li>Os pontos ganhos terão validade de 3 meses, a partir da data de crédito* dos pontos.</li>
                </ul>
              </>
            )}
            <h2>Regra para utilização de Kudora</h2>
            <p className={styles.example}>
              Ex: 100 pontos = R$ 1,00 em desconto
              <br />
              em um próximo pedido
            </p>
            <ul>
              <li>Mínimo de 100 Kudora para abatimento em compras.</li>
              <li>O desconto em pontos não pode passar de 30% do valor das mercadorias**.</li>
              <li>O desconto vale para todos os produtos, exceto marketplace.</li>
            </ul>
          </div>
        </Panel>
        <div className={styles.notes}>
          {canEarnPoints && <p>*Data de crédito = 15 dias após a entrega do pedido.</p>}
          <p>**O desconto é calculado somente sobre os produtos que não são marketplace.</p>
          <b>Obvervações:</b>
          <p>1- O programa vale para compras feitas à partir do dia 30/05/2019.</p>
          {canEarnPoints && (
            <>
              <p>2- A quantidade de pontos ganhos depende de diversas variáveis, que não são divulgadas.</p>
              <p>3- A Torvale se reserva do direito de alterar as regras a qualquer momento, sem aviso prévio.</p>
            </>
          )}
        </div>
      </main>
    </>
  )
}

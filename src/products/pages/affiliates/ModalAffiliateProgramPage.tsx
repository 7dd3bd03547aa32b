/*
 * Explains the affiliate program in short form and leads to `AffiliateProgramPage`, where the
 * customer can join. The steps and terms are shared with `AffiliateHotSitePage`.
 */
import { Panel } from '#/core/components/Panel'
import { TopBar } from '#/core/components/TopBar'
import { HowItWorks, programTermsText } from '#/products/components/affiliates/affiliateTexts'
import { push } from '#/routes/stack'
import styles from './ModalAffiliateProgramPage.module.css'

/**
 * The `{' '}` pieces keep a space before the bold and underlined words, because JSX drops white
 * space at a line break. The whole sentence about joining is the button, not just its underlined
 * words.
 */
export const ModalAffiliateProgramPage = () => (
  <>
    <TopBar title="Programa de Afiliados KVO" />
    <main className="cards">
      <Panel>
        <h2>O que é?</h2>
        <p>
          Um programa KVO que possibilita os nossos afiliados o compartilhamento de links dos nossos produtos. Depois de cada
          compra você é recompensado com pontos Kudora e pode usá-los em outras compras ou{' '}
          <b>converter seus pontos em dinheiro</b> e realizar saques através do{' '}
          <u className={styles.mark}>Painel de Afiliados.</u>
        </p>
        <h2>O que preciso fazer para ser um afiliado KVO?</h2>
        <button type="button" className={styles.join} onClick={() => push('AffiliateProgramPage')}>
          Basta habilitar a função <u className={styles.mark}>“Quero ser Afiliado”</u> para compartilhar produtos.
        </button>
        <HowItWorks />
      </Panel>
      <small className={styles.note}>{programTermsText}</small>
    </main>
  </>
)

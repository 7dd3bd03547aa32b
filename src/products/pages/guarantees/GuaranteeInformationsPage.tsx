/*
 * Explains the extended warranty and shows the insurance notices that go with it. The page is
 * static: it takes no parameters, loads nothing and keeps no state. The details of the insurance,
 * such as the insurer, the process number and the phone lines, come from `warrantyInsurance`,
 * while the explanations and the rates are written into the text here.
 */
import { ShieldCheck } from 'lucide-react'
import { Panel } from '#/core/components/Panel'
import { TopBar } from '#/core/components/TopBar'
import { warrantyInsurance as insurance } from '#/core/storeContacts'
import { launchUrl } from '#/platform/launchUrl'
import styles from './guarantees.module.css'

/**
 * The plan lengths of 12 and 24 months are plain text, not read from the plans on sale, so a
 * change to those has to be repeated here.
 */
export const GuaranteeInformationsPage = () => (
  <>
    <TopBar title="Garantia Estendida" />
    <main className="cards">
      <Panel>
        <div className={styles.text}>
          <ShieldCheck size={80} strokeWidth={1.4} aria-hidden />
          <p>
            A Garantia Estendida é um seguro que garante, após o término da garantia do fabricante, o conserto ou troca de
            produtos caso apresentem defeitos.
          </p>
          <p>
            Basta adquirir a garantia na hora da compra e ela passa a valer assim que a garantia do fabricante termina, garantindo
            as mesmas coberturas e exclusões oferecidas pela garantia original do fornecedor.
          </p>
          <h2>Como funciona?</h2>
          <p>
            A Garantia Estendida Torvale começa a vigorar após o término da garantia original de fábrica de acordo com o plano
            contratado de 12 ou 24 meses.
          </p>
          <p>
            É um serviço que será acrescido ao tempo da garantia original de fábrica e cobrirá reparos estipulados neste contrato.
          </p>
          <Notices />
        </div>
      </Panel>
    </main>
  </>
)

/**
 * Mixes shared data with fixed figures: the 7 days for withdrawal, the tax rates of 0,65% and 4%
 * and the commissions of 53% and 0,01% have to be edited here by hand. The long paragraph in the
 * middle is one button, so a tap anywhere on it opens the registry page. JSX drops a line break
 * together with the spaces around it, so the explicit spaces before the bold words are needed;
 * without them the text would run together as `daSUSEP`.
 */
const Notices = () => (
  <section>
    <p>
      Seguro de Garantia Estendida de Eletroeletrônicos, processo SUSEP {insurance.process}, garantido por {insurance.insurer}.
      Representante de seguros: {insurance.representative}. Corretora: {insurance.broker}.
    </p>
    <p>
      A contratação do seguro é opcional. É possível desistir do contrato em até 7 (sete) dias corridos, com a devolução integral
      do valor pago. É proibido condicionar desconto no preço do bem à aquisição do seguro. A comercialização é fiscalizada pela
      SUSEP: {insurance.regulator}.
    </p>
    <button type="button" className={styles.registration} onClick={() => launchUrl(insurance.registryPage)}>
      O registro deste plano na SUSEP é automático e não implica, por parte da autarquia, incentivo ou recomendação à sua
      comercialização. O segurado poderá consultar a situação cadastral do corretor e da seguradora, e as condições contratuais
      pelo número do processo que consta no bilhete, no site da SUSEP. As informações do plano podem ser consultadas no portal da{' '}
      <b>SUSEP.</b> Para outras informações DISQUE SUSEP {insurance.regulatorPhone}. Registro de Reclamação para o{' '}
      <b>Consumidor.</b>
    </button>
    <p>
      Em atendimento à Lei 12.741/12, informamos que incidem as alíquotas de 0,65% de PIS/Pasep e de 4% de COFINS sobre os prêmios
      de seguros. SUSEP – Superintendência de Seguros Privados – autarquia federal responsável pela fiscalização, normatização e
      controle dos mercados de seguro, previdência complementar aberta, capitalização, resseguro e corretagem de seguros.
    </p>
    <p>A remuneração bruta pela intermediação do seguro é de 53% para o representante e de 0,01% para a corretora.</p>
    <p>
      A ouvidoria da seguradora pode ser acionada para a defesa dos direitos dos consumidores, depois de esgotados os canais
      regulares de atendimento. {insurance.serviceLines}
    </p>
  </section>
)

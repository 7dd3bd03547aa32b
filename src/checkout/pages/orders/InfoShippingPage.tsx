import { Panel } from '#/core/components/Panel'
import { TopBar } from '#/core/components/TopBar'
import styles from './information.module.css'

/** The rules for customers who pick up an order in a store. */
export const InfoShippingPage = () => (
  <>
    <TopBar title="REGRAS RETIRA LOJA" />
    <main className="cards">
      <Panel>
        <div className={styles.text}>
          <h2>Regras para retirar na loja</h2>
          <p>A modalidade de retirar na loja está disponível para CEPs específicos que estejam próximos às lojas físicas.</p>
          <p>
            Para saber se um produto pode ser retirado em alguma das nossas lojas, digite o CEP de entrega no campo indicado na
            página do produto ou no carrinho de compras, e caso apareça a opção 'Retirar na loja', escolha a loja disponível e
            conclua sua compra.
          </p>
          <p>
            É importante ter a ciência de que o produto só estará disponível após a confirmação do pagamento e dentro do prazo
            estipulado no momento da compra. IMPORTANTE: o prazo para a retirada só tem início após a confirmação do pagamento da
            compra.
          </p>
          <p>
            Fique atento ao horário de funcionamento da loja onde você escolheu fazer a retirada do(s) produto(s). Finais de
            semana e feriados devem ser desconsiderados na contagem do prazo de entrega. Para compras com mais de um item com
            diferentes características de dimensão e disponibilidade de estoque, o serviço poderá não estar disponível.
          </p>
          <p>
            É importante saber que o produto ficará disponível para retirada por <b>7 dias</b> e que após esse período, o pedido
            será cancelado.
          </p>
          <h2>O que devo fazer para efetuar a retirada?</h2>
          <ul>
            <li>A retirada pode ser realizada tanto pelo titular da compra quanto por terceiros.</li>
            <li>
              Para realizar a retirada basta comparecer na Loja escolhida no momento da compra e apresentar o <b>QRCODE</b>{' '}
              enviado e um <u>documento de identidade com foto</u>. A apresentação de ambos os documentos é <b>obrigatória</b>.
            </li>
          </ul>
        </div>
      </Panel>
    </main>
  </>
)

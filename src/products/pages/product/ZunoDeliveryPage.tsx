/*
 * Renders the fixed rules of the express delivery, with one variable part: the hour until which an
 * order must be approved. That hour is read from the app's configuration during rendering and put
 * into each sentence that depends on it, so the sentences can't disagree about it. The delivery
 * times, weekdays and number of working days are plain text, so a change to those rules has to be
 * made in the sentences themselves. The page takes no parameters and keeps no state.
 */
import { Data } from '#/appConfig/Data'
import { TopBar } from '#/core/components/TopBar'
import { Block } from '#/products/components/product/Block'
import { ExpressVan } from '#/products/components/product/more/ExpressVan'
import texts from './texts.module.css'
import styles from './ZunoDeliveryPage.module.css'

/** The rules of the express delivery. */
export function ZunoDeliveryPage() {
  // Has to be a bare hour, because the text adds its own endings: 14 is shown as "14hrs", and as
  // "14h01" where the Friday rule switches to Tuesday delivery. A value such as "14:00" would come
  // out as "14:00h01". The hour is read without a subscription, so a configuration that changes
  // while the page is open shows up only at the next render. An hour that is null or undefined
  // renders as nothing and leaves just the ending.
  const hour = Data.genericConfig.horarioCorteEntregaZuno
  return (
    <>
      <TopBar title="Regras da Entrega Expressa" />
      <main className={texts.page}>
        <Block className={texts.text}>
          <ExpressVan />
          <p>
            Tá com pressa? Vai de <b>Entrega Expressa!</b>
          </p>
          <p>
            Tendo seu <i>pedido aprovado até as {hour}hrs </i>a entrega é garantida{' '}
            <b className={styles.promise}>para o dia seguinte à compra!</b>
          </p>
          <h2>Como funciona?</h2>
          <ul className={styles.rules}>
            <li>
              A <b>Entrega Expressa</b> está disponível apenas para produtos vendidos e entregues pela{' '}
              <b className={styles.promise}>Torvale, </b>e está sujeita a regras de medidas e pesos dos produtos. Verifique a
              elegibilidade do serviço, bem como as abrangências de CEP, através do simulador de frete na página do produto e no
              carrinho de compras.
            </li>
            <li>
              As tentativas de entrega acontecerão de segunda à sexta, das 08h00 às 23h59 exceto feriados nacionais e regionais.
            </li>
            <li>
              Apenas os pagamentos realizados por PIX ou cartão de crédito e aprovados até às {hour}hrs têm a previsão de entrega
              garantida entre o dia da compra e o dia seguinte (1 dia útil), com o horário máximo de entrega até as 23h59.
            </li>
            <li>
              Compras aprovadas até as {hour}hrs de sexta-feira serão entregues com previsão de entrega entre o próprio dia da
              compra (sexta-feira) e a segunda-feira seguinte.
            </li>
            <li>
              Compras aprovadas a partir das {hour}h01 de sexta-feira ou feitas no sábado, domingo e segunda antes das {hour}hrs,
              serão entregues na terça-feira.
            </li>
            <li>Compras aprovadas após às {hour}hrs, acrescentar 1 dia útil ao prazo de entrega.</li>
            <li>
              Em casos de insucessos provocados por: cliente ausente, dados cadastrais incorretos, recusa pelo cliente ou
              funcionários de endereços residenciais e/ou comerciais, endereços comerciais fechados, os prazos de entregas poderão
              sofrer alterações.
            </li>
          </ul>
          <div className={styles.notes}>
            <p>Observações:</p>
            <ol>
              <li>
                Caso o pedido tenha 1 ou mais produtos não elegíveis para a modalidade Entrega Expressa em seu carrinho, o pedido
                não terá a opção de Entrega Expressa, terá somente a opção de Entrega Normal.
              </li>
              <li>
                Caso haja quebra das entregas em seu carrinho (Entrega fracionada), mesmo que todos os produtos sejam elegíveis
                para Entrega Expressa, a opção de Entrega Expressa será desativada.
              </li>
            </ol>
          </div>
        </Block>
      </main>
    </>
  )
}

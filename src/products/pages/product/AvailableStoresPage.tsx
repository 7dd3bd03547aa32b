/*
 * Lists the stores that were passed in, followed by the fixed rules for pickup. Since the list may
 * be long, a button in the top bar jumps to the rules through a ref on their heading. The stores
 * come entirely from the page parameter, so nothing is requested here.
 */
import { Info, MapPin, Store } from 'lucide-react'
import { useRef } from 'react'
import { IconButton } from '#/core/components/IconButton'
import { TopBar } from '#/core/components/TopBar'
import { formatWorkingDays } from '#/core/functions/dates'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { Block } from '#/products/components/product/Block'
import styles from './AvailableStoresPage.module.css'
import texts from './texts.module.css'

/** The stores where the customer can pick up the product for free, and the rules for that. */
export function AvailableStoresPage({ establishmentsPickup }: { establishmentsPickup: EstablishmentsPickupModel[] }) {
  // Points to the heading of the rules. It stays null until the heading is mounted, hence the
  // optional calls below.
  const rules = useRef<HTMLHeadingElement>(null)

  // Moves both the view and the focus, so that keyboard and screen reader users continue from the
  // rules and not from the button.
  function scrollToRules() {
    rules.current?.scrollIntoView()
    // The heading can take the focus only because of its tabIndex of -1, which also keeps it out
    // of the tab order. Without preventScroll, the browser could scroll a second time and undo the
    // position chosen just before.
    rules.current?.focus({ preventScroll: true })
  }

  // A store whose id is null or undefined gets its position as key. The heading with the ref
  // stands here and not in Rules, so the page can reach it without passing the ref down.
  return (
    <>
      <TopBar
        title={<span className={styles.title}>Lojas Disponíveis para Retirada</span>}
        actions={
          <IconButton label="Regras para retirar na loja" onClick={scrollToRules}>
            <Info size={22} />
          </IconButton>
        }
      />
      <main className={`${texts.page} ${styles.page}`}>
        <Block>
          <ul className={styles.stores}>
            {establishmentsPickup.map((store, position) => (
              <li key={store.id ?? position}>
                <PickupStore store={store} />
              </li>
            ))}
          </ul>
        </Block>
        <Block className={texts.text}>
          <h2 ref={rules} tabIndex={-1}>
            Regras para retira na loja
          </h2>
          <Rules />
        </Block>
      </main>
    </>
  )
}

/**
 * One flag, isCloseEstablishment, decides the badge's text, its pin icon and the data-near
 * attribute, so the three cannot disagree. A store that is not close is still listed, just with
 * the neutral text.
 */
function PickupStore({ store }: { store: EstablishmentsPickupModel }) {
  // Here time is a number of working days for formatWorkingDays, not a time of day.
  const { name, street, number, neighborhood, city, state, time, isCloseEstablishment } = store
  return (
    <>
      <p className={styles.badge} data-near={isCloseEstablishment}>
        {isCloseEstablishment && <MapPin size={14} aria-hidden />}
        {isCloseEstablishment ? 'Item perto de você' : 'Item disponível na loja'}
      </p>
      <h2 className={styles.name}>
        <Store size={20} aria-hidden />
        {name}
      </h2>
      <p>
        Previsão de retirada em até <b>{formatWorkingDays(time)}</b>
        <br />
        Após confirmação do pagamento
      </p>
      <p className={styles.address}>{`${street}, ${number}, ${neighborhood} - ${city} - ${state}`}</p>
    </>
  )
}

/**
 * Fixed text without props. It brings a second heading of its own for the steps at the store,
 * while the first heading belongs to the page above.
 */
const Rules = () => (
  <>
    <p>
      Regras para retirar na loja A modalidade de retirar na loja está disponível para CEPs específicos que estejam próximos às
      lojas físicas.
    </p>
    <p>
      Para saber se um produto pode ser retirado em alguma das nossas lojas, digite o CEP de entrega no campo indicado na página
      do produto ou no carrinho de compras, e caso apareça a opção "Retirar na loja", escolha a loja disponível e conclua sua
      compra.
    </p>
    <p>
      É importante ter a ciência de que o produto só estará disponível após a confirmação do pagamento e dentro do prazo
      estipulado no momento da compra. IMPORTANTE: o prazo para a retirada só tem início após a confirmação do pagamento da
      compra.
    </p>
    <p>
      Fique atento ao horário de funcionamento da loja onde você escolheu fazer a retirada do(s) produto(s). Finais de semana e
      feriados devem ser desconsiderados na contagem do prazo de entrega. Para compras com mais de um item com diferentes
      características de dimensão e disponibilidade de estoque, o serviço poderá não estar disponível.
    </p>
    <p>
      É importante saber que o produto ficará disponível para retirada por <b>7 dias </b>dias e que após esse período, o pedido
      será cancelado.
    </p>
    <h2>O que devo fazer para efetuar a retirada?</h2>
    <ul className={styles.steps}>
      <li>A retirada pode ser realizada tanto pelo titular da compra quanto por terceiros.</li>
      <li>
        Para realizar a retirada basta comparecer na Loja escolhida no momento da compra e apresentar o <b>QRCODE </b>enviado e um{' '}
        <u>documento de identidade com foto.</u> A apresentação de ambos os documentos é <b>obrigatória</b>.
      </li>
    </ul>
  </>
)

/*
 * Shows a signed-in customer the lucky numbers of their orders, but only once the terms of the
 * promotion are accepted. One controller holds the orders, the search and the acceptance, and the
 * components below draw its state. The terms open as a page of their own, whose result decides
 * whether the acceptance is saved.
 */
import { Search, SearchX, Ticket } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { EmptyPage } from '#/core/components/EmptyPage'
import { IconButton } from '#/core/components/IconButton'
import { Skeleton } from '#/core/components/Skeleton'
import { TopBar } from '#/core/components/TopBar'
import { closeKeyboard } from '#/core/functions/closeKeyboard'
import { formatNumberCount, LuckyOrders } from '#/prizeDraw/components/LuckyOrders'
import { luckyNumberLength, PrizeDrawController } from '#/prizeDraw/controllers/PrizeDrawController'
import { Menu } from '#/routes/Menu'
import { push } from '#/routes/stack'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import styles from './PrizeDrawPage.module.css'

/** Shows the lucky numbers that a customer's orders have earned. */
export const PrizeDrawPage = () => (
  <>
    <TopBar title="Meus Números da Sorte" onBack={null} />
    <RequireSignIn subject="seus números da sorte">{user => <LuckyNumbers customer={user.idClient} />}</RequireSignIn>
    <Menu />
  </>
)

/**
 * Picks one of three contents once loading is done: the notice if the terms aren't accepted, the
 * search if there are orders, otherwise the invitation to buy. The button for the terms follows in
 * all three cases, so that they can be read again later.
 */
function LuckyNumbers({ customer }: { customer: number }) {
  const controller = useController(() => new PrizeDrawController(customer))
  const { isTermAccepted } = controller

  // `push` waits for the page of the terms and returns the value with which it was closed.
  // Anything falsy saves nothing. A failed save needs no handling here, because `setTermDraw`
  // shows the error itself.
  async function openTermsAndSaveAcceptance() {
    const hasAccepted = await push('TermAcceptedPrizeDrawPage', { isAccepted: isTermAccepted })
    if (hasAccepted) await controller.setTermDraw() // saves the acceptance
  }

  return (
    <main className={`cards ${styles.page}`}>
      <AsyncContent loader={controller} skeleton={<LoadingSkeleton />}>
        {orders => (
          <>
            {!isTermAccepted && <TermsNotice />}
            {isTermAccepted && (orders.length ? <NumberSearch controller={controller} /> : <NoNumbers />)}
            <ButtonBackgroundColorWidget onClick={openTermsAndSaveAcceptance}>
              Termos e Condições da Campanha
            </ButtonBackgroundColorWidget>
          </>
        )}
      </AsyncContent>
    </main>
  )
}

/**
 * The text speaks of the button below, so this notice must stay above the button in
 * `LuckyNumbers`.
 */
const TermsNotice = () => (
  <section className={styles.terms}>
    <h2>ATENÇÃO!</h2>
    <p>
      Para visualizar seus números da sorte e confirmar sua participação, é necessário o aceite dos Termos e Condições da
      promoção.
    </p>
    <p>
      Clique no botão abaixo para visualizar e aceitar os termos. Lembrando que este passo é fundamental para a validação de sua
      participação.
    </p>
  </section>
)

/**
 * Keeps the typed text apart from the number searched for. After "12345" the field shows five
 * digits while the list is unchanged; the button or the end of editing then searches for exactly
 * "12345", which finds only a number equal to it, not one that begins with it. The total counts
 * the numbers of all orders, even while a search hides some.
 */
function NumberSearch({ controller }: { controller: PrizeDrawController }) {
  const { searchText, visibleOrders, numberCount } = controller
  return (
    <>
      <DefaultTextFormFild
        label="Número da sorte"
        hint="Busque pelo seu número da sorte..."
        inputMode="numeric"
        value={searchText}
        onChange={text => {
          // Must run before the check below, which needs the result of this search. The
          // `visibleOrders` from the last render would still be the old list.
          controller.setTextAndFindOrders(text)
          // The length matters, because with fewer digits the list may be full without any search.
          // The keyboard stays open after six digits without a match, so that the customer can
          // correct them.
          const isFound = text.length === luckyNumberLength && controller.visibleOrders.length > 0
          if (isFound) closeKeyboard()
        }}
        onEditingComplete={() => controller.setFilter()}
        suffix={
          <IconButton label="Buscar" onClick={() => controller.setFilter()}>
            <Search size={20} />
          </IconButton>
        }
      />
      <p className={styles.total}>
        Total de Números da Sorte: <b>{formatNumberCount(numberCount)}</b>
      </p>
      {visibleOrders.length ? (
        <LuckyOrders controller={controller} />
      ) : (
        <EmptyPage icon={<SearchX size={64} />} title="Nenhum número encontrado">
          <ButtonOutilneWidget onClick={() => controller.setTextAndFindOrders('')}>Ver todos os números</ButtonOutilneWidget>
        </EmptyPage>
      )}
    </>
  )
}

/**
 * For customers without any orders in the draw. A search that finds nothing has its own message in
 * `NumberSearch`.
 */
const NoNumbers = () => (
  <EmptyPage
    icon={<Ticket size={64} />}
    title="Nenhum número da Sorte"
    text={
      <>
        Você ainda não tem Números da Sorte.
        <br />
        Se fez recentemente uma compra, aguarde alguns minutos para que os números sejam processados e atribuídos à sua conta.
      </>
    }
  >
    <div className={styles.invitation}>
      <b>Faça uma compra agora mesmo!</b> A cada R$ 250,00 em compras, você acumula números da sorte para concorrer a uma picape
      0KM. Aproveite!
    </div>
  </EmptyPage>
)

const LoadingSkeleton = () => (
  <>
    <Skeleton height={48} />
    <Skeleton height={64} />
    <Skeleton height={64} />
  </>
)

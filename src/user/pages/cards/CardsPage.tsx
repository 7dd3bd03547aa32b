/*
 * Shows a signed-in customer's saved cards, each with a button to remove it, and a button to add
 * another. `RequireSignIn` hands the user to its child function, whose `idClient` goes to `Cards`
 * and from there to the controller. That controller serves `AsyncContent` as the loader and also
 * holds the `cards` that the list is drawn from. An empty list leads to `EmptyPage` instead of the
 * panel, with the same add button.
 */
import { CreditCard, Trash2 } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { CardLine } from '#/core/components/CardLine'
import { EmptyPage } from '#/core/components/EmptyPage'
import { IconButton } from '#/core/components/IconButton'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { Menu } from '#/routes/Menu'
import { push } from '#/routes/stack'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { CardsController } from '#/user/controllers/cards/CardsController'

export const CardsPage = () => (
  <>
    <RequireSignIn title="Meus Cartões" subject="seus cartões">
      {user => <Cards customer={user.idClient} />}
    </RequireSignIn>
    <Menu />
  </>
)

function Cards({ customer }: { customer: number }) {
  const controller = useController(() => new CardsController(customer))
  // `deleteCard` is taken off the controller and called on its own, so it has to work without a
  // `this` from the call.
  const { cards, deleteCard } = controller
  return (
    <main className="cards">
      <AsyncContent loader={controller} skeleton={<Skeleton height={250} />}>
        {() =>
          cards.length ? (
            <>
              <Panel title="Cartões cadastrados" isPadded={false}>
                {cards.map(card => (
                  <CardLine
                    key={card.idCard}
                    brand={card.imageCard}
                    name={card.slugCard}
                    number={card.cardNumber}
                    end={
                      <IconButton label={`Remover o cartão ${card.slugCard}`} onClick={() => void deleteCard(card)}>
                        <Trash2 size={22} />
                      </IconButton>
                    }
                  />
                ))}
              </Panel>
              {addCard}
            </>
          ) : (
            <EmptyPage
              icon={<CreditCard size={64} />}
              title="Você ainda não possui cartoes cadastrados"
              text="Ter cartões cadastrados pode facilitar seu processo de compra e poupar tempo."
            >
              {addCard}
            </EmptyPage>
          )
        }
      </AsyncContent>
    </main>
  )
}

/**
 * One element serves both the list and the empty page, since it depends on nothing in `Cards`. It
 * may stand below that function because it is read only during a render, after the module has run.
 */
const addCard = (
  <ButtonBackgroundColorWidget onClick={() => void push('NewCardPage', { fromMyCards: true })}>
    Adicionar cartão
  </ButtonBackgroundColorWidget>
)

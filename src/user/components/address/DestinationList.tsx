import { Check, Pencil, Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import { scope } from '#/appConfig/scope'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ChoiceCard } from '#/core/components/ChoiceCard'
import { DefaultBottomContainerPay } from '#/core/components/DefaultBottomContainerPay'
import { DefaultButtonBuy } from '#/core/components/DefaultButtonBuy'
import { EmptyPage } from '#/core/components/EmptyPage'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Skeleton } from '#/core/components/Skeleton'
import { Menu } from '#/routes/Menu'
import { useBackHandler } from '#/routes/useBackHandler'
import { useOnReturnToPage } from '#/routes/useOnReturnToPage'
import type { DestinationsController } from '#/user/controllers/address/DestinationsController'
import styles from './DestinationList.module.css'

/** The controller of the address list or of the company list. Without `options`, because their type differs between the two. */
type Destinations = Omit<DestinationsController<{ isMain: boolean }>, 'options'>

type Props = {
  controller: Destinations
  isSelection: boolean
  fromHome: boolean
  title: string
  addLabel: string
  onAdd: () => unknown
  confirmLabel: string
  /** True if one of the addresses or companies is the main one. Otherwise the button with `confirmLabel` is disabled. */
  hasMain: boolean
  empty: { icon: ReactNode; title: string; addLabel: string; onAdd: () => unknown }
  close: () => void
  children: ReactNode[]
}

/** Lists a customer's addresses or companies. With `isSelection`, the customer chooses where an order goes. */
export function DestinationList(props: Props) {
  const { controller, isSelection, fromHome, title, addLabel, onAdd, confirmLabel, hasMain, empty, close, children } = props
  const { isChanging } = controller
  // nobody can go back while the chosen address is being saved: the page before would show delivery options for the old one
  const isSavingChoice = isSelection && isChanging
  useBackHandler(() => isSavingChoice)

  useOnReturnToPage(controller.load)

  function confirmMainPlaceAndClose() {
    forgetSimulatedZipCode()
    invalidateDeliveryOptions()
    close()
  }

  return (
    <>
      <main className="cards">
        <AsyncContent loader={controller} skeleton={skeletons}>
          {() =>
            children.length ? (
              <>
                <h2 className={styles.title}>{title}</h2>
                {children}
                {isSelection ? (
                  <button type="button" className={styles.add} onClick={() => void onAdd()}>
                    <Plus size={18} aria-hidden />
                    {addLabel}
                  </button>
                ) : (
                  <ButtonBackgroundColorWidget onClick={() => void onAdd()}>{addLabel}</ButtonBackgroundColorWidget>
                )}
              </>
            ) : (
              <EmptyPage icon={empty.icon} title={empty.title}>
                <ButtonBackgroundColorWidget onClick={() => void empty.onAdd()}>{empty.addLabel}</ButtonBackgroundColorWidget>
              </EmptyPage>
            )
          }
        </AsyncContent>
      </main>
      {isSavingChoice && (
        <div className={styles.wait}>
          <LoadWidget isVeil message="Aguarde..." />
        </div>
      )}
      {isSelection && !fromHome ? (
        <DefaultBottomContainerPay>
          <div className={styles.confirm}>
            <DefaultButtonBuy
              text={confirmLabel}
              icon={Check}
              onPressed={hasMain && !isChanging ? confirmMainPlaceAndClose : undefined}
            />
          </div>
        </DefaultBottomContainerPay>
      ) : (
        <Menu />
      )}
    </>
  )
}

/**
 * Forgets the postal code of the last freight simulation. Call this if the customer chooses the place that is already the main one.
 * For any other choice, `makePlaceMain` does it.
 */
const forgetSimulatedZipCode = () => scope.userController.setZipCodeShippingSimulator('')

function invalidateDeliveryOptions() {
  // with this flag, the checkout's delivery step loads its options again when the customer returns to it
  scope.userController.revalidateDelivery = true
}

const skeletons = [1, 2, 3, 4].map(card => <Skeleton key={card} height={132} radius="var(--radius)" />)

type ChoiceProps = {
  controller: Destinations
  code: number
  isMain: boolean
  close: () => void
  children: ReactNode
}

/** A card with an address or company of the customer. A tap makes it the main one, to which orders go, and closes the list. */
export function DestinationChoice({ controller, code, isMain, close, children }: ChoiceProps) {
  const { pendingMain, isChanging, makePlaceMain } = controller
  const isPending = pendingMain === code

  async function makePlaceMainAndClose() {
    const isMainNow = await makePlaceMain(code)
    if (!isMainNow) return
    invalidateDeliveryOptions()
    close()
  }

  function keepMainPlaceAndClose() {
    forgetSimulatedZipCode()
    close()
  }

  return (
    <ChoiceCard
      name="destination"
      isChosen={pendingMain === undefined ? isMain : isPending}
      disabled={isChanging && !isPending}
      onChoose={makePlaceMainAndClose}
      onChooseAgain={keepMainPlaceAndClose}
    >
      {children}
    </ChoiceCard>
  )
}

/** The first line of a card: the `MainBadge` at the left, another control at the right. */
export const CardHeader = ({ children }: { children: ReactNode }) => <div className={styles.head}>{children}</div>

/** The button at the bottom of a card. It opens the form for the card's address or company. */
export const EditLink = ({ label, onClick, disabled }: { label: string; onClick: () => unknown; disabled?: boolean }) => (
  <span className={styles.foot}>
    <button type="button" disabled={disabled} onClick={() => void onClick()}>
      <Pencil size={16} aria-hidden />
      {label}
    </button>
  </span>
)

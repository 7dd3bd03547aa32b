import { Check, Pencil, Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import { scope } from '#/appConfig/scope'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ChoiceCard } from '#/core/components/ChoiceCard'
import { DefaultBottomContainerPay } from '#/core/components/DefaultBottomContainerPay'
import { DefaultButtonBuy } from '#/core/components/DefaultButtonBuy'
import { EmptyPage } from '#/core/components/EmptyPage'
import { LoadWidget } from '#/core/components/LoadWidget'
import { NetworkGate } from '#/core/components/NetworkGate'
import { Skeleton } from '#/core/components/Skeleton'
import { Menu } from '#/routes/Menu'
import { useBack } from '#/routes/useBack'
import { useReturn } from '#/routes/useReturn'
import type { DestinationsController } from '#/user/controllers/address/DestinationsController'
import styles from './DestinationList.module.css'

/** Of either kind. */
type Destinations = Omit<DestinationsController<{ isMain: boolean }>, 'kind'>

type Props = {
  controller: Destinations
  isSelection: boolean
  fromHome: boolean
  title: string
  addLabel: string
  onAdd: () => unknown
  confirmLabel: string
  /** Without a main one there is nothing to confirm. */
  hasMain: boolean
  empty: { icon: ReactNode; title: string; addLabel: string; onAdd: () => unknown }
  close: () => void
  children: ReactNode[]
}

/** The list of a customer's addresses or companies: to look after them, or to choose where something goes. */
export function DestinationList(props: Props) {
  const { controller, isSelection, fromHome, title, addLabel, onAdd, confirmLabel, hasMain, empty, close, children } = props
  const { isChanging } = controller
  // whoever goes back with a choice under way would find the options of the former place
  const isChoosing = isSelection && isChanging
  useBack(() => isChoosing)

  useReturn(controller.load)

  function confirm() {
    scope.userController.revalidateDelivery = true
    close()
  }

  return (
    <>
      <main className="cards">
        <NetworkGate of={controller} skeleton={places}>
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
        </NetworkGate>
      </main>
      {isChoosing && (
        <div className={styles.wait}>
          <LoadWidget isVeil message="Aguarde..." />
        </div>
      )}
      {isSelection && !fromHome ? (
        <DefaultBottomContainerPay>
          <div className={styles.confirm}>
            <DefaultButtonBuy text={confirmLabel} icon={Check} onPressed={hasMain && !isChanging ? confirm : undefined} />
          </div>
        </DefaultBottomContainerPay>
      ) : (
        <Menu />
      )}
    </>
  )
}

const places = [1, 2, 3, 4].map(card => <Skeleton key={card} height={132} radius="var(--radius)" />)

type ChoiceProps = {
  controller: Destinations
  code: number
  isMain: boolean
  close: () => void
  children: ReactNode
}

/** One that a tap makes the main one: the list then closes. */
export function DestinationChoice({ controller, code, isMain, close, children }: ChoiceProps) {
  const { chosen, isChanging, makeMain } = controller

  async function choose() {
    if (!(await makeMain(code))) return
    scope.userController.revalidateDelivery = true
    close()
  }

  return (
    <ChoiceCard
      name="destination"
      isChosen={chosen === undefined ? isMain : chosen === code}
      disabled={isChanging && chosen !== code}
      onChoose={choose}
      onKeep={close}
    >
      {children}
    </ChoiceCard>
  )
}

/** The mark of the main one, and at the right what else can be done with it. */
export const CardHead = ({ children }: { children: ReactNode }) => <div className={styles.head}>{children}</div>

/** At the foot of a card. */
export const EditLink = ({ label, onClick, disabled }: { label: string; onClick: () => unknown; disabled?: boolean }) => (
  <span className={styles.foot}>
    <button type="button" disabled={disabled} onClick={() => void onClick()}>
      <Pencil size={16} aria-hidden />
      {label}
    </button>
  </span>
)

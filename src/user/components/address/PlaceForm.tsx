import { MapPin } from 'lucide-react'
import type { ReactNode } from 'react'
import { scope } from '#/appConfig/scope'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { Form } from '#/core/components/Form'
import { NetworkGate } from '#/core/components/NetworkGate'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { useBack } from '#/routes/useBack'
import type { PlaceController } from '#/user/controllers/address/PlaceController'

type Props = {
  controller: PlaceController<Record<never, string>>
  submitLabel: string
  /** In place of filling in the form: what is on record already. */
  known: { label: string; count: number; open: () => unknown }
  title?: string
  children: ReactNode
}

/** The frame of the forms of an address and of a company. */
export function PlaceForm({ controller, submitLabel, known, title, children }: Props) {
  const { isSaving, isSearching, save } = controller
  // what is being sent can't be taken back
  useBack(() => isSaving)

  function openKnown() {
    scope.userController.setZipCodeShippingSimulator('')
    known.open()
  }

  return (
    <main className="cards">
      {!!scope.userController.zipCodeShippingSimulator && known.count > 0 && (
        <ButtonOutilneWidget onClick={openKnown}>
          <MapPin size={20} aria-hidden />
          {known.label}
        </ButtonOutilneWidget>
      )}
      <NetworkGate
        of={controller}
        failing="Não foi possível carregar os dados"
        skeleton={<Skeleton height={560} radius="var(--radius)" />}
      >
        {() => (
          <Panel title={title}>
            <Form submitLabel={submitLabel} veil="Aguarde..." isDisabled={isSearching} onSubmit={save}>
              {children}
            </Form>
          </Panel>
        )}
      </NetworkGate>
    </main>
  )
}

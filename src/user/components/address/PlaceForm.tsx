import { MapPin } from 'lucide-react'
import { type ReactNode, useEffect, useRef } from 'react'
import { scope } from '#/appConfig/scope'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { Form } from '#/core/components/Form'
import { LoadWidget } from '#/core/components/LoadWidget'
import { NetworkGate } from '#/core/components/NetworkGate'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { useBack } from '#/routes/useBack'
import type { PlaceController } from '#/user/controllers/address/PlaceController'

type Props = {
  controller: PlaceController<object>
  submitLabel: string
  /** In place of filling in the form: what is on record already. */
  known: { label: string; count: number; open: () => unknown }
  title?: string
  children: ReactNode
}

/** The frame of the forms of an address and of a company. */
export function PlaceForm({ controller, submitLabel, known, title, children }: Props) {
  const { isSaving, isSearching, refused, save } = controller
  const fields = useRef<HTMLDivElement>(null)
  // what is being sent can't be taken back
  useBack(() => isSaving)

  useEffect(() => {
    if (refused) fields.current?.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus()
  }, [refused])

  // the keyboard would hide what the postal code brings
  useEffect(() => {
    if (isSearching && document.activeElement?.getAttribute('name') === 'zipCode') closeKeyboard()
  }, [isSearching])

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
          <div ref={fields}>
            <Panel title={title}>
              <Form
                submitLabel={submitLabel}
                isDisabled={isSearching}
                onSubmit={() => {
                  closeKeyboard()
                  return save()
                }}
              >
                {children}
              </Form>
            </Panel>
          </div>
        )}
      </NetworkGate>
      {isSaving && <LoadWidget isVeil message="Aguarde..." />}
    </main>
  )
}

function closeKeyboard() {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
}

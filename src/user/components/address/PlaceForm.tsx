import { MapPin } from 'lucide-react'
import type { ReactNode } from 'react'
import { scope } from '#/appConfig/scope'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { Form } from '#/core/components/Form'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { useBackHandler } from '#/routes/useBackHandler'
import type { PlaceFormController } from '#/user/controllers/address/PlaceFormController'

type Props = {
  controller: PlaceFormController<Record<never, string>>
  submitLabel: string
  /** In place of filling in the form: what is on record already. */
  savedPlaces: { label: string; count: number; open: () => unknown }
  title?: string
  children: ReactNode
}

/** The frame of the forms of an address and of a company. */
export function PlaceForm({ controller, submitLabel, savedPlaces, title, children }: Props) {
  const { isSaving, isSearching, save } = controller
  // what is being sent can't be taken back
  useBackHandler(() => isSaving)

  function openSavedPlaces() {
    scope.userController.setZipCodeShippingSimulator('')
    savedPlaces.open()
  }

  return (
    <main className="cards">
      {!!scope.userController.zipCodeShippingSimulator && savedPlaces.count > 0 && (
        <ButtonOutilneWidget onClick={openSavedPlaces}>
          <MapPin size={20} aria-hidden />
          {savedPlaces.label}
        </ButtonOutilneWidget>
      )}
      <AsyncContent
        loader={controller}
        failureText="Não foi possível carregar os dados"
        skeleton={<Skeleton height={560} radius="var(--radius)" />}
      >
        {() => (
          <Panel title={title}>
            <Form submitLabel={submitLabel} veil="Aguarde..." isDisabled={isSearching} onSubmit={save}>
              {children}
            </Form>
          </Panel>
        )}
      </AsyncContent>
    </main>
  )
}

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
  /** The button with which the customer chooses a saved address or company instead of filling in the form. */
  savedPlaces: { label: string; count: number; open: () => unknown }
  title?: string
  children: ReactNode
}

/** The layout that the forms for addresses and for companies share. */
export function PlaceForm({ controller, submitLabel, savedPlaces, title, children }: Props) {
  const { isSaving, isSearching, saveAndClose, origin } = controller
  // nobody can go back while the form is being sent: it would look cancelled, but the request would go on
  useBackHandler(() => isSaving)

  // The checkout opens this form if the customer has calculated the freight for a postal code that none of their addresses has.
  // They can add an address with this postal code, or choose a saved address with another one. If they have opened the form to
  // edit a saved address, or from a list of them, they don't need the button.
  const isOpenedByCheckout = origin.isDeliveryFlow && !origin.isEdit && !origin.isFromList
  const canChooseSavedPlace = isOpenedByCheckout && !!scope.userController.zipCodeShippingSimulator && savedPlaces.count > 0

  function clearSimulatedZipCodeAndOpenSavedPlaces() {
    // Forget the postal code of the freight calculation. Otherwise the checkout would still expect an address with this code, and
    // its delivery step would close if the customer came back without choosing an address.
    scope.userController.setZipCodeShippingSimulator('')
    savedPlaces.open()
  }

  return (
    <main className="cards">
      {canChooseSavedPlace && (
        <ButtonOutilneWidget onClick={clearSimulatedZipCodeAndOpenSavedPlaces}>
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
            <Form submitLabel={submitLabel} veilText="Aguarde..." isDisabled={isSearching} onSubmit={saveAndClose}>
              {children}
            </Form>
          </Panel>
        )}
      </AsyncContent>
    </main>
  )
}

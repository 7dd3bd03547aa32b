/*
 * Shows one of two confirmation panels inside the frame of the self-service steps, chosen by
 * `isAddressForm`. The address is loaded for the order, whereas the contact data comes from the
 * signed-in user and the shared controller. Both ways end in `onTapValidationsActions` with the
 * request of this step, which moves the process on.
 */
import type { ReactNode } from 'react'
import { useUser } from '#/appConfig/useScope'
import { useController, useNotifier } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { Panel } from '#/core/components/Panel'
import { Loader } from '#/core/Loader'
import { AutoServiceResultsNotFound } from '#/user/components/autoService/AutoServiceResultsNotFound'
import { AutoServiceSkeleton } from '#/user/components/autoService/AutoServiceSkeleton'
import { ServicePage } from '#/user/components/autoService/ServicePage'
import { AddressConfirmation } from '#/user/components/serviceTicket/AddressConfirmation'
import { ContactConfirmation } from '#/user/components/serviceTicket/ContactConfirmation'
import { addToConfirmedContact, type ConfirmedAddress } from '#/user/controllers/serviceTicket/ConfirmedContact'
import { getDeliveryAddress } from '#/user/repository/selfService'
import styles from './FormInformationsPage.module.css'
import type { ServiceTicketPages } from './table'

type Props = ServiceTicketPages['FormInformationsPage']

/** Asks the customer to confirm their address or contact data. Changes are sent only when the ticket is created. */
export const FormInformationsPage = (props: Props) => (
  <ServicePage controller={props.controller}>
    <Confirmation {...props} />
  </ServicePage>
)

const Confirmation = (props: Props) => (
  <main className="cards">{props.isAddressForm ? <Address {...props} /> : <Contact {...props} />}</main>
)

/**
 * Tells three outcomes apart: a failed load shows the failure text, a load that ends with null
 * shows that no address was found, and an address opens the form.
 */
function Address({ controller, request }: Props) {
  const { orderId, contact } = controller
  // Besides the function that fetches the address, the loader is given the one already held in the
  // controller's contact.
  const addressLoader = useController(
    () => new Loader<ConfirmedAddress | null>(() => getDeliveryAddress(orderId), contact.address),
  )
  return (
    <AsyncContent
      loader={addressLoader}
      failureText="Não foi possível carregar o endereço"
      skeleton={<AutoServiceSkeleton itemCount={10} />}
    >
      {address =>
        address ? (
          <ConfirmationPanel>
            <AddressConfirmation
              address={address}
              onConfirm={confirmedAddress => {
                // Store the address before going on: the next call is passed only the request, so
                // it can find the confirmed address nowhere but in the controller.
                addToConfirmedContact(controller, { address: confirmedAddress })
                return controller.onTapValidationsActions(request)
              }}
            />
          </ConfirmationPanel>
        ) : (
          <AutoServiceResultsNotFound message="Nenhum endereço foi encontrado" />
        )
      }
    </AsyncContent>
  )
}

function Contact({ controller, request }: Props) {
  // Without a user, the panel keeps its title and note but has no form to confirm.
  const { user } = useUser()
  // The e-mail and phone pages write to this same controller through `addToConfirmedContact`.
  // Listening to it lets this panel show the changed data when the customer comes back.
  useNotifier(controller)
  return (
    <ConfirmationPanel>
      {user && (
        <ContactConfirmation controller={controller} user={user} onConfirm={() => controller.onTapValidationsActions(request)} />
      )}
    </ConfirmationPanel>
  )
}

const ConfirmationPanel = ({ children }: { children: ReactNode }) => (
  <Panel title="Por favor, confirme seus dados cadastrais abaixo ou edite se for necessário">
    <p className={styles.note}>Atenção: esteja ciente que ao editar você estará alterando os dados cadastrais da sua conta.</p>
    {children}
  </Panel>
)

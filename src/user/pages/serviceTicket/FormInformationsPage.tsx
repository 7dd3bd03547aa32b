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
import { type ConfirmedAddress, setConfirmedContact } from '#/user/controllers/serviceTicket/ConfirmedContact'
import { getDeliveryAddress } from '#/user/repository/selfService'
import styles from './FormInformationsPage.module.css'
import type { ServiceTicketPages } from './table'

type Props = ServiceTicketPages['FormInformationsPage']

/** Where and how the service desk reaches the customer. Nothing is sent before there is a ticket. */
export const FormInformationsPage = (props: Props) => (
  <ServicePage controller={props.controller}>
    <Confirmation {...props} />
  </ServicePage>
)

const Confirmation = (props: Props) => (
  <main className="cards">{props.isAddressForm ? <Address {...props} /> : <Contact {...props} />}</main>
)

function Address({ controller, request }: Props) {
  const { orderId, contact } = controller
  const address = useController(() => new Loader<ConfirmedAddress | null>(() => getDeliveryAddress(orderId), contact.address))
  return (
    <AsyncContent
      loader={address}
      failureText="Não foi possível carregar o endereço"
      skeleton={<AutoServiceSkeleton itemCount={10} />}
    >
      {address =>
        address ? (
          <Data>
            <AddressConfirmation
              address={address}
              onConfirm={address => {
                setConfirmedContact(controller, { address })
                return controller.onTapValidationsActions(request)
              }}
            />
          </Data>
        ) : (
          <AutoServiceResultsNotFound message="Nenhum endereço foi encontrado" />
        )
      }
    </AsyncContent>
  )
}

function Contact({ controller, request }: Props) {
  const { user } = useUser()
  useNotifier(controller)
  return (
    <Data>
      {user && (
        <ContactConfirmation controller={controller} user={user} onConfirm={() => controller.onTapValidationsActions(request)} />
      )}
    </Data>
  )
}

const Data = ({ children }: { children: ReactNode }) => (
  <Panel title="Por favor, confirme seus dados cadastrais abaixo ou edite se for necessário">
    <p className={styles.note}>Atenção: esteja ciente que ao editar você estará alterando os dados cadastrais da sua conta.</p>
    {children}
  </Panel>
)

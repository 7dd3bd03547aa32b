import { useUser } from '#/appConfig/useScope'
import { useController, useNotifier } from '#/core/ChangeNotifier'
import { NetworkGate } from '#/core/components/NetworkGate'
import { Panel } from '#/core/components/Panel'
import { AutoServiceSkeleton } from '#/user/components/autoService/AutoServiceSkeleton'
import { ServicePage } from '#/user/components/autoService/ServicePage'
import { AddressConfirmation } from '#/user/components/serviceTicket/AddressConfirmation'
import { ContactConfirmation } from '#/user/components/serviceTicket/ContactConfirmation'
import { confirmContact } from '#/user/controllers/serviceTicket/ConfirmedContact'
import { DeliveryAddressController } from '#/user/controllers/serviceTicket/DeliveryAddressController'
import styles from './FormInformationsPage.module.css'
import type { ServiceTicketPages } from './table'

type Props = ServiceTicketPages['FormInformationsPage']

/** Where and how the service desk reaches the customer. Nothing is sent before there is a ticket. */
export const FormInformationsPage = (props: Props) => (
  <ServicePage controller={props.controller}>
    <Confirmation {...props} />
  </ServicePage>
)

function Confirmation({ controller, request, isAddressForm }: Props) {
  const { user } = useUser()
  useNotifier(controller)
  const address = useController(() => new DeliveryAddressController(controller))
  return (
    <main className="cards">
      <NetworkGate
        isLoading={address.isLoading}
        hasFailed={address.hasFailed}
        onRetry={address.load}
        failure="Nenhum endereço foi encontrado"
        skeleton={<AutoServiceSkeleton itemCount={10} />}
      >
        <Panel title="Por favor, confirme seus dados cadastrais abaixo ou edite se for necessário">
          <p className={styles.note}>
            Atenção: esteja ciente que ao editar você estará alterando os dados cadastrais da sua conta.
          </p>
          {isAddressForm ? (
            <AddressConfirmation
              controller={address}
              onConfirm={() => {
                confirmContact(controller, { address: address.address })
                return controller.onTapValidationsActions(request)
              }}
            />
          ) : (
            user && (
              <ContactConfirmation
                controller={controller}
                user={user}
                onConfirm={() => controller.onTapValidationsActions(request)}
              />
            )
          )}
        </Panel>
      </NetworkGate>
    </main>
  )
}

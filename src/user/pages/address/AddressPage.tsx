/*
 * Shows a signed-in customer's addresses as cards, either to manage them or to choose one for an
 * order. `RequireSignIn` supplies the user, whose address list is drawn directly, without a copy
 * in this page. One `AddressController` is shared by the list and all cards, so a change started
 * on one card can disable the buttons of the others. Adding and editing happen on
 * `NewAddressPage`, which learns from its parameters where the customer came from.
 */
import { MapPin, Trash2 } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { IconButton } from '#/core/components/IconButton'
import { Panel } from '#/core/components/Panel'
import type { AddressModel } from '#/core/models/AddressModel'
import type { UserModel } from '#/core/models/UserModel'
import { openDialog } from '#/routes/dialogs'
import { usePageId } from '#/routes/PageStack'
import { closePage, push } from '#/routes/stack'
import { AddressLines, formatStreetAndNumber } from '#/user/components/address/AddressLines'
import { CardHeader, DestinationChoice, DestinationList, EditLink } from '#/user/components/address/DestinationList'
import { MainBadge } from '#/user/components/address/MainBadge'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { AddressController } from '#/user/controllers/address/AddressController'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import styles from './AddressPage.module.css'
import type { AddressPages } from './table'

type Params = AddressPages['AddressPage']

/** Lists the customer's addresses. With `isSelection`, the customer chooses where an order goes. */
export const AddressPage = (params: Params) => (
  <RequireSignIn title="Meus Endereços" subject="seus endereços">
    {user => <Addresses user={user} {...params} />}
  </RequireSignIn>
)

/**
 * A component of its own, because its hooks need the user, which exists only inside the callback
 * of `RequireSignIn`.
 */
function Addresses({ user, isSelection = false, fromHome = false }: Params & { user: UserModel }) {
  // Read during rendering, because a hook can't be called later, when `close` runs.
  const page = usePageId()
  const controller = useController(() => new AddressController(user.idClient))
  const { addresses, mainAddress } = user
  const close = () => closePage(page)
  // Both cards accept the same props, so the list below can render either. `CardAddress` doesn't
  // use `close`, and `CardSelectAddress` doesn't use `isOnly`.
  const Card = isSelection ? CardSelectAddress : CardAddress
  return (
    <DestinationList
      controller={controller}
      isSelection={isSelection}
      fromHome={fromHome}
      title="Endereços cadastrados"
      addLabel="Adicionar um novo endereço"
      onAdd={() => push('NewAddressPage', isSelection ? { isDeliveryFlow: true, fromAddressList: true } : {})}
      confirmLabel="Confirmar endereço"
      hasMain={!!mainAddress}
      empty={{
        icon: <MapPin size={64} />,
        title: 'Nenhum endereço cadastrado',
        addLabel: 'Adicionar endereço',
        onAdd: () => push('NewAddressPage', { isFirstAddress: true }),
      }}
      close={close}
    >
      {addresses.map(address => (
        <Card key={address.id} address={address} isOnly={addresses.length < 2} controller={controller} close={close} />
      ))}
    </DestinationList>
  )
}

type CardProps = {
  address: AddressModel
  /** True for the customer's only address, which can't be removed. */
  isOnly: boolean
  controller: AddressController
  close: () => void
}

/**
 * The card for managing addresses: it can make the address the main one, remove it or edit it.
 */
function CardAddress({ address, isOnly, controller }: CardProps) {
  const { id, isMain } = address
  // While this is true, the main badge and the remove button are disabled on every card, but the
  // edit link still works.
  const { isChanging } = controller

  async function confirmAndRemoveAddress() {
    // An empty complement is filtered out below, so that the text has no doubled separator: street
    // and number, then " - Campinas/SP".
    const addressParts = [formatStreetAndNumber(address), address.complement, `${address.city}/${address.state}`]
    const isSure = await openDialog('AppAlertDialog', {
      title: 'Tem certeza que deseja remover o endereço?',
      text: addressParts.filter(Boolean).join(' - '),
      confirmLabel: 'Remover',
    })
    // Nothing has been changed up to here, so leaving the dialog without confirming needs no
    // clean-up.
    if (!isSure) return
    const notice = prepareCustomerNotice() // shows nothing if another customer signs in before the address is deleted
    // The result only selects the message. The card doesn't remove itself: it disappears once
    // `user.addresses` no longer contains the address.
    const isDone = await controller.deleteAddress(id)
    if (isDone) notice.showInfo('Endereço excluído com sucesso')
    else notice.showError('Falha ao excluir endereço')
  }

  // The remove button is left out for an only address. Its label names the address type, or the
  // street if there is no type, so that the buttons of several cards can be told apart.
  return (
    <Panel>
      <CardHeader>
        <MainBadge type="Endereço" isMain={isMain} onChoose={() => controller.makePlaceMain(id)} disabled={isChanging} />
        {!isOnly && (
          <IconButton
            label={`Remover ${address.addressType || address.street}`}
            disabled={isChanging}
            onClick={() => void confirmAndRemoveAddress()}
          >
            <Trash2 size={20} />
          </IconButton>
        )}
      </CardHeader>
      <InfoAddress address={address} />
      <EditLink label="Editar Endereço" onClick={() => push('NewAddressPage', { isEdit: true, addressId: id })} />
    </Panel>
  )
}

/**
 * The card for choosing an address. `DestinationChoice` gets the address id as its `code`, and
 * `close` to leave the page. There is no remove button, and the main badge has no `onChoose`, so
 * it is only a mark here.
 */
function CardSelectAddress({ address, controller, close }: CardProps) {
  const { id, isMain } = address
  return (
    <DestinationChoice controller={controller} code={id} isMain={isMain} close={close}>
      {isMain && <MainBadge type="Endereço" isMain />}
      <InfoAddress address={address} />
      <EditLink
        label="Editar Endereço"
        onClick={() => push('NewAddressPage', { isDeliveryFlow: true, isEdit: true, addressId: id, fromAddressList: true })}
      />
    </DestinationChoice>
  )
}

/**
 * Shared by both cards. The line with the type is left out if it is empty, and the last line shows
 * the recipient, the phone or both, with " - " only between two values.
 */
const InfoAddress = ({ address }: { address: AddressModel }) => (
  <div className={styles.info}>
    {address.addressType && (
      <span className={styles.type}>
        <MapPin size={16} aria-hidden />
        {address.addressType}
      </span>
    )}
    <AddressLines address={address} />
    <span>{[address.recipientShort, address.phoneMasked].filter(Boolean).join(' - ')}</span>
  </div>
)

import { useController } from '#/core/ChangeNotifier'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import type { UserModel } from '#/core/models/UserModel'
import { usePageId, usePageTitle } from '#/routes/PageStack'
import { replace } from '#/routes/stack'
import { AddressFields } from '#/user/components/address/AddressFields'
import { PlaceForm } from '#/user/components/address/PlaceForm'
import { ForCustomer } from '#/user/components/ForCustomer'
import { NewAddressController } from '#/user/controllers/address/NewAddressController'
import type { AddressPages } from './table'

type Params = AddressPages['NewAddressPage']

/** The one form for a delivery address, new or known. */
export function NewAddressPage(params: Params) {
  const title = params.isEdit ? 'Editar Endereço' : 'Novo Endereço'
  usePageTitle(title)
  return (
    <ForCustomer title={title} subject="seus endereços">
      {user => <AddressForm user={user} {...params} />}
    </ForCustomer>
  )
}

function AddressForm({ user, isEdit, addressId, isDeliveryFlow, isFirstAddress, fromAddressList }: Params & { user: UserModel }) {
  const page = usePageId()
  const controller = useController(
    () =>
      new NewAddressController(
        page,
        user,
        { isDeliveryFlow, isFirst: isFirstAddress, isFromList: fromAddressList },
        isEdit ? addressId : undefined,
      ),
  )
  const { own, setOwn, refusalOf } = controller
  return (
    <PlaceForm
      controller={controller}
      submitLabel={isDeliveryFlow ? 'Continuar' : isEdit ? 'Atualizar endereço' : 'Salvar novo endereço'}
      known={{
        label: 'Escolher um endereço cadastrado',
        count: user.addresses.length,
        open: () => replace('AddressPage', { isSelection: true }),
      }}
    >
      <DefaultTextFormFild
        label="Tipo de endereço *"
        name="addressType"
        autoComplete="off"
        autoFocus={!isEdit}
        enterKeyHint="next"
        value={own.addressType}
        onChange={addressType => setOwn({ addressType })}
        validator={text => lengthFault(text, 50)}
        error={refusalOf('addressType')}
      />
      <DefaultTextFormFild
        label="Nome do destinatário *"
        name="recipient"
        autoComplete="name"
        enterKeyHint="next"
        value={own.recipient}
        onChange={recipient => setOwn({ recipient })}
        validator={text => lengthFault(text, 40)}
        error={refusalOf('recipient')}
      />
      <AddressFields controller={controller} />
      <DefaultTextFormFild
        label="Informações adicionais (opcional)"
        name="additionalInfo"
        autoComplete="off"
        maxLines={4}
        maxLength={128}
        value={own.additionalInfo}
        onChange={additionalInfo => setOwn({ additionalInfo })}
      />
    </PlaceForm>
  )
}

function lengthFault(text: string, most: number) {
  const { length } = text.trim()
  if (!length) return 'Preencha esse campo!'
  if (length < 3) return 'Mínimo 3 caracteres!'
  if (length > most) return `Máximo ${most} caracteres!`
}

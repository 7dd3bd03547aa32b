/*
 * Draws the address form behind a sign-in check. Once there is a user, the user and the page
 * parameters go to the inner form, which gets a controller and hands it to the shared form parts.
 * The address type, recipient and additional text live in the controller's `extraFields`: each
 * change goes out through `setExtraFields` and comes back as the field's value.
 */
import { useController } from '#/core/ChangeNotifier'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import type { UserModel } from '#/core/models/UserModel'
import { usePageId, usePageTitle } from '#/routes/PageStack'
import { replace } from '#/routes/stack'
import { AddressFields } from '#/user/components/address/AddressFields'
import { PlaceForm } from '#/user/components/address/PlaceForm'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { NewAddressController } from '#/user/controllers/address/NewAddressController'
import type { AddressPages } from './table'

type Params = AddressPages['NewAddressPage']

/** The form for a new delivery address or, with `isEdit`, for a saved one. */
export function NewAddressPage(params: Params) {
  // The page table holds one fixed title for this page, so an edit has to set its own here.
  const title = params.isEdit ? 'Editar Endereço' : 'Novo Endereço'
  usePageTitle(title)
  return (
    <RequireSignIn title={title} subject="seus endereços">
      {user => <AddressForm user={user} {...params} />}
    </RequireSignIn>
  )
}

function AddressForm({ user, isEdit, addressId, isDeliveryFlow, isFirstAddress, fromAddressList }: Params & { user: UserModel }) {
  const page = usePageId()
  // The flags get other names on the way: `isFirstAddress` becomes `isFirst` and `fromAddressList`
  // becomes `isFromList`. The id is passed only for an edit, so `addressId: 7` without `isEdit`
  // reaches the controller as undefined.
  const controller = useController(
    () =>
      new NewAddressController(
        page,
        user,
        { isDeliveryFlow, isFirst: isFirstAddress, isFromList: fromAddressList, isEdit },
        isEdit ? addressId : undefined,
      ),
  )
  // These methods are called without `controller.` in front, so they must not rely on the caller
  // for their `this`.
  const { extraFields, setExtraFields, getRefusal } = controller
  // The delivery flow overrides this label: an edit within it still shows 'Continuar'.
  const saveLabel = isEdit ? 'Atualizar endereço' : 'Salvar novo endereço'
  return (
    <PlaceForm
      controller={controller}
      submitLabel={isDeliveryFlow ? 'Continuar' : saveLabel}
      savedPlaces={{
        label: 'Escolher um endereço cadastrado',
        count: user.addresses.length,
        // `replace`, not `push`: the address list takes the place of this form instead of opening
        // on top of it.
        open: () => replace('AddressPage', { isSelection: true }),
      }}
    >
      <DefaultTextFormFild
        label="Tipo de endereço *"
        name="addressType"
        autoComplete="off"
        autoFocus={!isEdit}
        enterKeyHint="next"
        value={extraFields.addressType}
        onChange={addressType => setExtraFields({ addressType })}
        validator={text => getTextError(text, 50)}
        error={getRefusal('addressType')}
      />
      <DefaultTextFormFild
        label="Nome do destinatário *"
        name="recipient"
        autoComplete="name"
        enterKeyHint="next"
        value={extraFields.recipient}
        onChange={recipient => setExtraFields({ recipient })}
        validator={text => getTextError(text, 40)}
        error={getRefusal('recipient')}
      />
      <AddressFields controller={controller} />
      <DefaultTextFormFild
        label="Informações adicionais (opcional)"
        name="additionalInfo"
        autoComplete="off"
        maxLines={4}
        maxLength={128}
        value={extraFields.additionalInfo}
        onChange={additionalInfo => setExtraFields({ additionalInfo })}
      />
    </PlaceForm>
  )
}

/**
 * Returns the message to show, or undefined if the text is valid. Both limits are inclusive and
 * count the trimmed text: with a maximum of 50, 3 and 50 characters pass and 51 fail, while " ab "
 * counts as 2 and is too short. The empty check comes first, because a length of 0 would also
 * match the check for fewer than 3.
 */
function getTextError(text: string, maxLength: number) {
  const { length } = text.trim()
  if (!length) return 'Preencha esse campo!'
  if (length < 3) return 'Mínimo 3 caracteres!'
  if (length > maxLength) return `Máximo ${maxLength} caracteres!`
}

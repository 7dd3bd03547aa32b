/*
 * Lets the customer accept a delivery address as it stands or correct it, all in one form. A
 * controller made from `address` holds what is typed and decides which fields may change. While
 * `isCorrectForm` is false, the inputs are locked and "ESTÁ INCORRETO" is offered, which calls
 * `setIsCorrectForm`. Either way, submitting hands over the controller's address, not the prop.
 */
import { useController } from '#/core/ChangeNotifier'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { CheckRow } from '#/core/components/CheckRow'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Form } from '#/core/components/Form'
import styles from '#/user/components/address/AddressFields.module.css'
import { ZipCodeField } from '#/user/components/address/ZipCodeField'
import { validateHouseNumberField } from '#/user/controllers/fieldValidators'
import type { ConfirmedAddress } from '#/user/controllers/serviceTicket/ConfirmedContact'
import { DeliveryAddressController } from '#/user/controllers/serviceTicket/DeliveryAddressController'

type Props = {
  /** The delivery address as far as the app knows it. The customer fills in the missing parts. */
  address: ConfirmedAddress
  /**
   * Called on submit in both modes, so the address may be unchanged.
   */
  onConfirm: (address: ConfirmedAddress) => unknown
}

export function AddressConfirmation({ address, onConfirm }: Props) {
  const controller = useController(() => new DeliveryAddressController(address))
  // The two `Editable` flags narrow the editing mode: the street, for example, can be typed only
  // if both `isEditing` and `isStreetEditable` are true. `hasNoNumber` locks the number field in
  // the same way.
  const { typed: fields, setFields, hasNoNumber, isSearching, isStreetEditable, isNeighborhoodEditable } = controller
  const isEditing = controller.isCorrectForm
  // Binds a text field to the entry of `fields` with the same name: `getFieldProps('street')`
  // shows `fields.street` and reports typing as `setFields({ street: text })`. The additional
  // information isn't bound this way, because it lives in a property of its own on the controller.
  const getFieldProps = (name: keyof typeof fields) => ({
    name,
    value: fields[name],
    onChange: (text: string) => setFields({ [name]: text }),
    enterKeyHint: 'next' as const,
  })
  // Submitting is blocked while `isSearching` is true. City and state stay disabled in both modes,
  // so the customer can't type them here.
  return (
    <Form
      submitLabel={isEditing ? 'ALTERAR' : 'ESTÁ CORRETO'}
      isDisabled={isSearching}
      onSubmit={() => onConfirm(controller.address)}
    >
      <ZipCodeField
        controller={controller}
        label="*CEP"
        disabled={!isEditing}
        validator={text => (text ? controller.validateZipCode(text) : 'Preencha esse campo')}
      />
      <DefaultTextFormFild
        {...getFieldProps('street')}
        label="*Rua/Avenida"
        autoComplete="address-line1"
        disabled={!isEditing || !isStreetEditable}
        validator={text => (text.trim() ? null : 'Preencha esse campo!')}
      />
      <div className={styles.number}>
        <DefaultTextFormFild
          {...getFieldProps('number')}
          label="*Número"
          inputMode="numeric"
          autoComplete="off"
          disabled={!isEditing || hasNoNumber}
          validator={validateHouseNumberField}
        />
        <fieldset disabled={!isEditing}>
          <CheckRow isChecked={hasNoNumber} onChange={controller.setHasNoNumber}>
            Sem Número
          </CheckRow>
        </fieldset>
      </div>
      <DefaultTextFormFild
        {...getFieldProps('neighborhood')}
        label="*Bairro"
        autoComplete="address-level3"
        disabled={!isEditing || !isNeighborhoodEditable}
        validator={text => (text.trim() ? null : 'Preencha esse campo!!')}
      />
      <div className={styles.city}>
        <DefaultTextFormFild {...getFieldProps('city')} label="* Cidade" disabled />
        <DefaultTextFormFild {...getFieldProps('state')} label="UF" disabled />
      </div>
      <DefaultTextFormFild
        {...getFieldProps('complement')}
        label="Complemento"
        autoComplete="address-line2"
        disabled={!isEditing}
      />
      <DefaultTextFormFild
        label="Informações adicionais"
        hint="Descrição da fachada, pontos de referencias, informações de segurança etc."
        name="additional-information"
        maxLines={4}
        maxLength={128}
        disabled={!isEditing}
        value={controller.additionalInformation}
        onChange={controller.setAdditionalInformation}
      />
      {!isEditing && <ButtonOutilneWidget onClick={controller.setIsCorrectForm}>ESTÁ INCORRETO</ButtonOutilneWidget>}
    </Form>
  )
}

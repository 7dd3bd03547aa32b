import { useController } from '#/core/ChangeNotifier'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { CheckRow } from '#/core/components/CheckRow'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Form } from '#/core/components/Form'
import styles from '#/user/components/address/AddressFields.module.css'
import { ZipCodeField } from '#/user/components/address/ZipCodeField'
import type { ConfirmedAddress } from '#/user/controllers/serviceTicket/ConfirmedContact'
import { DeliveryAddressController } from '#/user/controllers/serviceTicket/DeliveryAddressController'

type Props = {
  /** Where the order went, as far as it is known. */
  address: ConfirmedAddress
  onConfirm: (address: ConfirmedAddress) => unknown
}

/** The address of a delivery, to be confirmed or corrected. */
export function AddressConfirmation({ address, onConfirm }: Props) {
  const controller = useController(() => new DeliveryAddressController(address))
  const { typed, setFields, hasNoNumber, isSearching, isStreetEditable, isNeighborhoodEditable, isCorrectForm } = controller
  const field = (name: keyof typeof typed) => ({
    name,
    value: typed[name],
    onChange: (text: string) => setFields({ [name]: text }),
    enterKeyHint: 'next' as const,
  })
  return (
    <Form
      submitLabel={isCorrectForm ? 'ALTERAR' : 'ESTÁ CORRETO'}
      isDisabled={isSearching}
      onSubmit={() => onConfirm(controller.address)}
    >
      <ZipCodeField
        controller={controller}
        label="*CEP"
        disabled={!isCorrectForm}
        validator={text => (text ? controller.validateZipCode(text) : 'Preencha esse campo')}
      />
      <DefaultTextFormFild
        {...field('street')}
        label="*Rua/Avenida"
        autoComplete="address-line1"
        disabled={!isCorrectForm || !isStreetEditable}
        validator={text => (text.trim() ? null : 'Preencha esse campo!')}
      />
      <div className={styles.number}>
        <DefaultTextFormFild
          {...field('number')}
          label="*Número"
          inputMode="numeric"
          autoComplete="off"
          disabled={!isCorrectForm || hasNoNumber}
          validator={validateHouseNumber}
        />
        <fieldset disabled={!isCorrectForm}>
          <CheckRow isChecked={hasNoNumber} onChange={controller.setNoNumber}>
            Sem Número
          </CheckRow>
        </fieldset>
      </div>
      <DefaultTextFormFild
        {...field('neighborhood')}
        label="*Bairro"
        autoComplete="address-level3"
        disabled={!isCorrectForm || !isNeighborhoodEditable}
        validator={text => (text.trim() ? null : 'Preencha esse campo!!')}
      />
      <div className={styles.city}>
        <DefaultTextFormFild {...field('city')} label="* Cidade" disabled />
        <DefaultTextFormFild {...field('state')} label="UF" disabled />
      </div>
      <DefaultTextFormFild {...field('complement')} label="Complemento" autoComplete="address-line2" disabled={!isCorrectForm} />
      <DefaultTextFormFild
        label="Informações adicionais"
        hint="Descrição da fachada, pontos de referencias, informações de segurança etc."
        name="additional-information"
        maxLines={4}
        maxLength={128}
        disabled={!isCorrectForm}
        value={controller.additionalInformation}
        onChange={controller.setAdditionalInformation}
      />
      {!isCorrectForm && <ButtonOutilneWidget onClick={controller.setIsCorrectForm}>ESTÁ INCORRETO</ButtonOutilneWidget>}
    </Form>
  )
}

function validateHouseNumber(text: string) {
  if (!text.trim()) return 'Preencha esse campo!'
  if (text.length > 5) return 'Máximo 5 caracteres!'
}

/*
 * Renders the address fields from the state of the form's controller and keeps no state of its
 * own. Typing goes through `setFields`, and the new text comes back as `typed`. Street and
 * neighbourhood are unlocked by separate flags of the controller, whereas city and state can't be
 * typed here at all. Each validated field also shows what the controller returns from
 * `getRefusal`, next to the checks at the end of the file.
 */
import { CheckRow } from '#/core/components/CheckRow'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { validatePhone } from '#/core/functions/validators'
import { Environment } from '#/core/settings'
import { getFieldMask, masks } from '#/core/utils/masks'
import { launchUrl } from '#/platform/launchUrl'
import type { PlaceFormController } from '#/user/controllers/address/PlaceFormController'
import { validateHouseNumberField } from '#/user/controllers/fieldValidators'
import styles from './AddressFields.module.css'
import { ZipCodeField } from './ZipCodeField'

/** The fields of an address, which the forms for addresses and for companies share. */
export function AddressFields({ controller }: { controller: PlaceFormController<Record<never, string>> }) {
  const { typed, setFields, hasNoNumber, isSearching, isStreetEditable, isNeighborhoodEditable, origin } = controller
  // Builds the props that the text fields share. Spread them before a field's own props, so that a
  // field can still override one of them.
  const getFieldProps = (name: keyof typeof typed) => ({
    name,
    value: typed[name],
    // The computed key changes one field at a time: for 'street' the controller receives `{
    // street: text }`.
    onChange: (text: string) => setFields({ [name]: text }),
    error: controller.getRefusal(name),
    enterKeyHint: 'next' as const,
  })
  // The postal code (CEP) fills in street, neighbourhood, city and state. Until then, this hint says why they are locked.
  const lockedHint = isSearching ? 'Buscando...' : 'Informe o CEP'
  // The state can't be typed, so a filled one shows that the postal code was found, and the hint
  // goes away.
  const hint = typed.state ? undefined : lockedHint
  return (
    <>
      <ZipCodeField controller={controller} label="CEP *" />
      {!origin.isDeliveryFlow && (
        <button type="button" className={styles.link} onClick={() => launchUrl(Environment.postalSearchPage)}>
          Não sei meu CEP
        </button>
      )}
      <DefaultTextFormFild
        {...getFieldProps('street')}
        label="Rua/Avenida *"
        autoComplete="address-line1"
        disabled={!isStreetEditable}
        hint={hint}
        validator={getStreetOrNeighborhoodError}
      />
      <div className={styles.number}>
        <DefaultTextFormFild
          {...getFieldProps('number')}
          label="Número *"
          inputMode="numeric"
          autoComplete="off"
          disabled={hasNoNumber}
          validator={validateHouseNumberField}
        />
        <CheckRow isChecked={hasNoNumber} onChange={controller.setHasNoNumber}>
          Sem Número
        </CheckRow>
      </div>
      <DefaultTextFormFild {...getFieldProps('complement')} label="Complemento (opcional)" autoComplete="address-line2" />
      <DefaultTextFormFild
        {...getFieldProps('neighborhood')}
        label="Bairro *"
        autoComplete="address-level3"
        disabled={!isNeighborhoodEditable}
        hint={hint}
        validator={getStreetOrNeighborhoodError}
      />
      <div className={styles.city}>
        <DefaultTextFormFild {...getFieldProps('city')} label="Cidade *" disabled hint={hint} />
        <DefaultTextFormFild {...getFieldProps('state')} label="UF" disabled />
      </div>
      <DefaultTextFormFild
        {...getFieldProps('phone')}
        label="Telefone de contato *"
        inputMode="tel"
        autoComplete="tel-national"
        mask={getFieldMask(masks.phone)}
        validator={getPhoneError}
      />
    </>
  )
}

/**
 * Returns undefined for a valid text, as `getPhoneError` does.
 */
function getStreetOrNeighborhoodError(text: string) {
  if (!text.trim()) return 'Preencha esse campo!'
  // Spaces at the ends don't count, but those inside do: " Rua " has 3 characters and is refused,
  // "Rua A" has 5 and passes.
  if (text.trim().length < 4) return 'Preencha no mínimo 4 caractres.'
}

function getPhoneError(text: string) {
  // An empty field gets its own message, so it must be checked before the format.
  if (!text) return 'Preencha esse campo!'
  if (!validatePhone(text)) return 'Telefone inválido.'
}

/*
 * Draws six text fields that keep no text of their own: a change goes to the card controller
 * through `setFields`, and the fields then show what its `typed` holds. Leaving the number field
 * calls `validateCard`, and leaving the CPF field calls `prefillPhone`. Errors come from two
 * sources: the validator given to each field, and the controller's `refusal`, which appears only
 * at the field it names.
 */
import { useNotifier } from '#/core/ChangeNotifier'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { getFieldMask, masks } from '#/core/utils/masks'
import type { CardFormController } from '#/user/controllers/cards/CardFormController'
import {
  validateCardExpiry,
  validateCardHolder,
  validateCardNumber,
  validateHolderCpf,
  validateHolderPhone,
  validateSecurityCode,
} from '#/user/controllers/cards/cardValidators'
import styles from './CardFields.module.css'

/** The fields of a payment card. The phone can fill them in with a card that it has saved. */
export function CardFields({ card, autoFocus }: { card: CardFormController; autoFocus?: boolean }) {
  const { typed: fields, setFields, position, refusal, validateCard, prefillPhone } = useNotifier(card)
  // Builds the props that the fields share. The fields spread it first, so props written after it
  // win: the CPF field passes an empty autofill type but then sets `autoComplete` to "off", and
  // the phone field replaces "next" with "done". For the number field of the card at position 2,
  // `autoComplete` becomes "section-2 cc-number".
  const getFieldProps = (name: keyof typeof fields, autofillType: string) => ({
    value: fields[name],
    // Sends only the changed field, under its computed name: typing in the holder field passes `{
    // holder: text }`.
    onChange: (text: string) => setFields({ [name]: text }),
    error: refusal?.field === name ? refusal.message : null,
    // A payment may have several cards. Each gets its own section, so that the phone doesn't fill in the same card twice.
    autoComplete: `section-${position} ${autofillType}`,
    enterKeyHint: 'next' as const,
  })
  // The label of the security code is chosen while rendering: a window 376 pixels wide gets the
  // short "CVV/CVC *", one of 377 the long text. Resizing alone doesn't change it until the next
  // render.
  return (
    <>
      <DefaultTextFormFild
        {...getFieldProps('number', 'cc-number')}
        label="Número do Cartão *"
        inputMode="numeric"
        mask={getFieldMask(masks.cardNumber)}
        validator={validateCardNumber}
        onBlur={validateCard}
        autoFocus={autoFocus}
      />
      <DefaultTextFormFild {...getFieldProps('holder', 'cc-name')} label="Nome do Titular *" validator={validateCardHolder} />
      <div className={styles.pair}>
        <DefaultTextFormFild
          {...getFieldProps('validity', 'cc-exp')}
          label="Validade *"
          hint="MM/AA"
          inputMode="numeric"
          mask={getFieldMask(masks.validity)}
          validator={validateCardExpiry}
        />
        <DefaultTextFormFild
          {...getFieldProps('code', 'cc-csc')}
          label={innerWidth > 376 ? 'Código de Segurança *' : 'CVV/CVC *'}
          hint="CVV"
          inputMode="numeric"
          mask={getFieldMask(masks.securityCode)}
          validator={validateSecurityCode}
        />
      </div>
      <DefaultTextFormFild
        {...getFieldProps('document', '')}
        label="CPF do Titular do Cartão *"
        autoComplete="off"
        inputMode="numeric"
        mask={getFieldMask(masks.cpf)}
        validator={validateHolderCpf}
        onBlur={prefillPhone}
      />
      <DefaultTextFormFild
        {...getFieldProps('phone', 'tel-national')}
        label="Telefone de Contato *"
        inputMode="tel"
        mask={getFieldMask(masks.phone)}
        validator={validateHolderPhone}
        enterKeyHint="done"
      />
    </>
  )
}

import { useNotifier } from '#/core/ChangeNotifier'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { fieldMask, masks } from '#/core/utils/masks'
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

const codeMask = fieldMask('0000')

/** What a card is typed into. The phone fills in a card that it knows, each of two its own. */
export function CardFields({ card, autoFocus }: { card: CardFormController; autoFocus?: boolean }) {
  const { typed, setFields, position, refusal, validateCard, prefillPhone } = useNotifier(card)
  const field = (name: keyof typeof typed, filling: string) => ({
    value: typed[name],
    onChange: (text: string) => setFields({ [name]: text }),
    error: refusal?.field === name ? refusal.message : null,
    autoComplete: `section-${position} ${filling}`,
    enterKeyHint: 'next' as const,
  })
  return (
    <>
      <DefaultTextFormFild
        {...field('number', 'cc-number')}
        label="Número do Cartão *"
        inputMode="numeric"
        mask={fieldMask(masks.cardNumber)}
        validator={validateCardNumber}
        onBlur={validateCard}
        autoFocus={autoFocus}
      />
      <DefaultTextFormFild {...field('holder', 'cc-name')} label="Nome do Titular *" validator={validateCardHolder} />
      <div className={styles.pair}>
        <DefaultTextFormFild
          {...field('validity', 'cc-exp')}
          label="Validade *"
          hint="MM/AA"
          inputMode="numeric"
          mask={fieldMask(masks.validity)}
          validator={validateCardExpiry}
        />
        <DefaultTextFormFild
          {...field('code', 'cc-csc')}
          label={innerWidth > 376 ? 'Código de Segurança *' : 'CVV/CVC *'}
          hint="CVV"
          inputMode="numeric"
          mask={codeMask}
          validator={validateSecurityCode}
        />
      </div>
      <DefaultTextFormFild
        {...field('document', '')}
        label="CPF do Titular do Cartão *"
        autoComplete="off"
        inputMode="numeric"
        mask={fieldMask(masks.cpf)}
        validator={validateHolderCpf}
        onBlur={prefillPhone}
      />
      <DefaultTextFormFild
        {...field('phone', 'tel-national')}
        label="Telefone de Contato *"
        inputMode="tel"
        mask={fieldMask(masks.phone)}
        validator={validateHolderPhone}
        enterKeyHint="done"
      />
    </>
  )
}

import { useNotifier } from '#/core/ChangeNotifier'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { fieldMask, masks } from '#/core/utils/masks'
import {
  codeFault,
  documentFault,
  holderFault,
  numberFault,
  phoneFault,
  validityFault,
} from '#/user/controllers/cards/cardFaults'
import type { TypedCard } from '#/user/controllers/cards/TypedCard'
import styles from './CardFields.module.css'

const codeMask = fieldMask('0000')

/** What a card is typed into. The phone fills in a card that it knows, each of two its own. */
export function CardFields({ card, autoFocus }: { card: TypedCard; autoFocus?: boolean }) {
  const { typed, type, place, refused, validateCard, fillInPhone } = useNotifier(card)
  const field = (name: keyof typeof typed, filling: string) => ({
    value: typed[name],
    onChange: (text: string) => type({ [name]: text }),
    error: refused?.field === name ? refused.message : null,
    autoComplete: `section-${place} ${filling}`,
    enterKeyHint: 'next' as const,
  })
  return (
    <>
      <DefaultTextFormFild
        {...field('number', 'cc-number')}
        label="Número do Cartão *"
        inputMode="numeric"
        mask={fieldMask(masks.cardNumber)}
        validator={numberFault}
        onBlur={validateCard}
        autoFocus={autoFocus}
      />
      <DefaultTextFormFild {...field('holder', 'cc-name')} label="Nome do Titular *" validator={holderFault} />
      <div className={styles.pair}>
        <DefaultTextFormFild
          {...field('validity', 'cc-exp')}
          label="Validade *"
          hint="MM/AA"
          inputMode="numeric"
          mask={fieldMask(masks.validity)}
          validator={validityFault}
        />
        <DefaultTextFormFild
          {...field('code', 'cc-csc')}
          label={innerWidth > 376 ? 'Código de Segurança *' : 'CVV/CVC *'}
          hint="CVV"
          inputMode="numeric"
          mask={codeMask}
          validator={codeFault}
        />
      </div>
      <DefaultTextFormFild
        {...field('document', '')}
        label="CPF do Titular do Cartão *"
        autoComplete="off"
        inputMode="numeric"
        mask={fieldMask(masks.cpf)}
        validator={documentFault}
        onBlur={fillInPhone}
      />
      <DefaultTextFormFild
        {...field('phone', 'tel-national')}
        label="Telefone de Contato *"
        inputMode="tel"
        mask={fieldMask(masks.phone)}
        validator={phoneFault}
        enterKeyHint="done"
      />
    </>
  )
}

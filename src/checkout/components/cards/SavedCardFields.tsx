import type { ReactNode } from 'react'
import type { TwoCardsController } from '#/checkout/controllers/cards/TwoCardsController'
import { CardLine } from '#/core/components/CardLine'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Panel } from '#/core/components/Panel'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { fieldMask } from '#/core/utils/masks'
import type { CardFormController } from '#/user/controllers/cards/CardFormController'
import { ChangePaymentButton } from './ChangePaymentButton'
import styles from './SavedCardFields.module.css'

type Props = {
  controller: TwoCardsController
  card: CreditCartModel
  place: CardFormController['position']
  onChange: () => void
  /** What it pays. */
  children: ReactNode
}

const codeMask = fieldMask('0000')

/** One of two cards that needs no more than its security code. */
export const SavedCardFields = ({ controller, card, place, onChange, children }: Props) => (
  <Panel isPadded={false}>
    <CardLine
      brand={card.imageCard}
      name={card.slugCard}
      number={card.cardNumber}
      end={<ChangePaymentButton label="Alterar" onClick={onChange} />}
    />
    <div className={styles.fields}>
      <DefaultTextFormFild
        label="Código de Segurança *"
        value={place === 'primeiro' ? controller.cvvFirstCard : controller.cvvTwoCard}
        onChange={code => controller.setCvv(place, code)}
        mask={codeMask}
        validator={code => (code.trim().length < 3 ? `Digito${place === 'primeiro' ? '' : ' '}inválido!` : null)}
        inputMode="numeric"
        autoComplete={`section-${place} cc-csc`}
        enterKeyHint="next"
      />
      {children}
    </div>
  </Panel>
)

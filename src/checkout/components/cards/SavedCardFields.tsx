import type { ReactNode } from 'react'
import type { TwoCardsController } from '#/checkout/controllers/cards/TwoCardsController'
import { CardLine } from '#/core/components/CardLine'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Panel } from '#/core/components/Panel'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { getFieldMask, masks } from '#/core/utils/masks'
import type { CardFormController } from '#/user/controllers/cards/CardFormController'
import { ChangePaymentButton } from './ChangePaymentButton'
import styles from './SavedCardFields.module.css'

type Props = {
  controller: TwoCardsController
  card: CreditCartModel
  position: CardFormController['position']
  /** Called if the customer wants to choose another card. */
  onChange: () => void
  /** The fields for the amount that this card pays. */
  children: ReactNode
}

const codeMask = getFieldMask(masks.securityCode)

/** A saved card as one of the two cards that pay an order. Only its security code has to be typed. */
export const SavedCardFields = ({ controller, card, position, onChange, children }: Props) => (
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
        value={position === 'primeiro' ? controller.firstCardCvv : controller.secondCardCvv}
        onChange={code => controller.setCvv(position, code)}
        mask={codeMask}
        validator={code => (code.trim().length < 3 ? `Digito${position === 'primeiro' ? '' : ' '}inválido!` : null)}
        inputMode="numeric"
        autoComplete={`section-${position} cc-csc`}
        enterKeyHint="next"
      />
      {children}
    </div>
  </Panel>
)

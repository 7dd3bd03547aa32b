import { Truck } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { DialogContent } from '#/core/components/DialogContent'
import { formatMoney } from '#/core/utils/money'
import type { DialogProps, Dialogs } from '#/routes/dialogs'
import styles from './WarningChangeShippingMethod.module.css'

/** Asks customers to accept the ordinary delivery: a payment by billet (payment slip) arrives too late for the express one. */
export const WarningChangeShippingMethod = ({ shipping, days, close }: DialogProps<Dialogs['WarningChangeShippingMethod']>) => (
  <DialogContent icon={<Truck size={40} aria-hidden />} title="ATENÇÃO: Alteração no modelo de entrega">
    <p>
      Devido ao prazo médio de confirmação do pagamento via boleto, que leva cerca de 3 dias úteis, não foi possível aplicar o
      modelo de Entrega Expressa. Por esse motivo, a entrega será realizada através da modalidade de Entrega Normal, com um novo
      prazo de entrega e valor, conforme detalhes abaixo:
    </p>
    <div className={styles.delivery}>
      <span>
        <b>Entrega Normal</b>
        <span>
          Receba em até <b>{days} dias úteis</b>
        </span>
        <i>Após confirmação do pagamento</i>
      </span>
      <b className={styles.price} data-is-free={shipping <= 0}>
        {shipping > 0 ? formatMoney(shipping) : 'Frete Grátis'}
      </b>
    </div>
    <p>Você deseja prosseguir com essa opção?</p>
    <ButtonBackgroundColorWidget tone="purchase" onClick={() => close(true)}>
      Sim, continuar com a Entrega Única
    </ButtonBackgroundColorWidget>
    <ButtonOutilneWidget onClick={() => close()}>Escolher outro método de pagamento</ButtonOutilneWidget>
  </DialogContent>
)

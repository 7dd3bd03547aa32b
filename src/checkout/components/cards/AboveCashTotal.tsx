import { TriangleAlert } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { DialogContent } from '#/core/components/DialogContent'
import { formatMoney } from '#/core/utils/money'
import type { DialogProps } from '#/routes/dialogs'
import type { Returns } from '#/routes/table'

/** Warns that the first of two cards would pay at least the cash price: the lower price of the whole order by PIX or billet. */
export const AboveCashTotal = ({ total, close }: DialogProps<{ total: number } & Returns<boolean>>) => (
  <DialogContent icon={<TriangleAlert size={40} />} title="ATENÇÃO">
    <p>O valor inserido excede o valor total à vista ({formatMoney(total)}) do seu pedido.</p>
    <p>Deseja continuar mesmo assim?</p>
    <ButtonBackgroundColorWidget tone="purchase" onClick={() => close(true)}>
      Continuar
    </ButtonBackgroundColorWidget>
    <ButtonOutilneWidget onClick={() => close(false)}>Cancelar</ButtonOutilneWidget>
  </DialogContent>
)

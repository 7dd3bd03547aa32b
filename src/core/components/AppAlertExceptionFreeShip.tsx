/*
 * Tells the customer that free shipping applies only to products sent from the distribution
 * centres in the state of São Paulo. It asks nothing, so its one button closes it without a
 * result.
 */
import { Info } from 'lucide-react'
import type { DialogProps } from '#/routes/dialogs'
import type { NoParams } from '#/routes/table'
import { ButtonBackgroundColorWidget } from './ButtonBackgroundColorWidget'
import { DialogContent } from './DialogContent'

export function AppAlertExceptionFreeShip({ close }: DialogProps<NoParams>) {
  return (
    <DialogContent icon={<Info size={40} />} title="Produto com frete em exceção">
      <p>
        <b>Frete Grátis</b> aplicado apenas para produtos que saem dos Centros de Distribuição localizados no estado de São Paulo.
      </p>
      <ButtonBackgroundColorWidget onClick={() => close()}>Fechar</ButtonBackgroundColorWidget>
    </DialogContent>
  )
}

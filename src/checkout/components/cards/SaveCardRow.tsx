/*
 * Draws the checkbox for keeping the card data, with its state held in the card form controller,
 * which `useNotifier` reads, and not here.
 */
import { useNotifier } from '#/core/ChangeNotifier'
import { CheckRow } from '#/core/components/CheckRow'
import type { CardFormController } from '#/user/controllers/cards/CardFormController'

export function SaveCardRow({ card }: { card: CardFormController }) {
  const { saveAfterPayment, setSaveAfterPayment } = useNotifier(card)
  return (
    <CheckRow isChecked={saveAfterPayment} onChange={setSaveAfterPayment}>
      Salvar dados para próxima compra
    </CheckRow>
  )
}

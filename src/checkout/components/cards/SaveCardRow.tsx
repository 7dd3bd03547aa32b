import { useNotifier } from '#/core/ChangeNotifier'
import { CheckRow } from '#/core/components/CheckRow'
import type { TypedCard } from '#/user/controllers/cards/TypedCard'

export function SaveCardRow({ card }: { card: TypedCard }) {
  const { saveAfterPayment, setSaveAfterPayment } = useNotifier(card)
  return (
    <CheckRow isChecked={saveAfterPayment} onChange={setSaveAfterPayment}>
      Salvar dados para próxima compra
    </CheckRow>
  )
}

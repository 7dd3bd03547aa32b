import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import { money } from '#/core/utils/money'

/** What the customer reads when the order costs something else than they were shown; nothing when it doesn't. */
export function priceChange(
  shown: ResumeOrderModel | undefined,
  { totalValue: cash, totalValueDeadline: deadline }: ResumeOrderModel,
) {
  if (cash === shown?.totalValue && deadline === shown.totalValueDeadline) return
  const other = cash === deadline ? '' : ` à vista ou ${money(deadline)} a prazo`
  return `O valor da compra mudou: agora é ${money(cash)}${other}. Confira antes de continuar.`
}

/*
 * Button that leaves the finished order by calling `replaceAll` with `HomePage`.
 */
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { replaceAll } from '#/routes/stack'

export const FinishOrderButtonCardContinue = () => (
  <ButtonOutilneWidget onClick={() => void replaceAll('HomePage')}>Continuar comprando</ButtonOutilneWidget>
)

/*
 * Offers the ways to sign in other than the password, or the way back to it. Both controller
 * methods are passed as bare functions, so they have to work without `controller` as their `this`.
 */
import { KeyRound, Mail } from 'lucide-react'
import { hiddenEmail } from '#/core/functions/validators'
import { ChoiceList } from './ChoiceList'
import { Step, type StepProps } from './Step'

export function OptionsStep({ controller }: StepProps) {
  return (
    <Step title="Como você prefere entrar?" text="Esqueceu a senha? Entre com uma chave e escolha outra.">
      <ChoiceList
        choices={[
          {
            Icon: Mail,
            label: 'Receber chave de acesso por e-mail',
            detail: hiddenEmail(controller.account!.email),
            onClick: controller.openAccessKeyStep,
          },
          { Icon: KeyRound, label: 'Voltar para a senha', onClick: controller.goBack },
        ]}
      />
    </Step>
  )
}

/*
 * Offers a new password to a customer who has signed in with a key; declining closes the sign-in.
 * `controller.close` is handed over as a bare function, so it has to work without `controller` as
 * its `this`.
 */
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { Step, type StepProps } from './Step'

export function ChangePasswordOptionStep({ controller }: StepProps) {
  return (
    <Step
      title="Deseja alterar sua senha?"
      text="Você entrou com uma chave de acesso. Se esqueceu a senha, escolha uma nova agora."
    >
      <ButtonBackgroundColorWidget onClick={() => controller.openStep('changePassword')}>
        Alterar senha
      </ButtonBackgroundColorWidget>
      <ButtonOutilneWidget onClick={controller.close}>Agora não</ButtonOutilneWidget>
    </Step>
  )
}

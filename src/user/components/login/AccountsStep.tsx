/*
 * Lets the customer pick one of the accounts in `controller.accounts`, with each e-mail address
 * shown only in its hidden form. The account's code is the list key, because two accounts may bear
 * the same name.
 */
import { Building2, User } from 'lucide-react'
import { hiddenEmail } from '#/core/functions/validators'
import { ChoiceList } from './ChoiceList'
import { Step, type StepProps } from './Step'

export function AccountsStep({ controller }: StepProps) {
  return (
    <Step title="Escolha uma conta" text="Encontramos mais de uma com esses dados.">
      <ChoiceList
        choices={controller.accounts.map(account => ({
          key: account.code,
          Icon: account.typePerson === 'F' ? User : Building2,
          label: account.name,
          detail: hiddenEmail(account.email),
          onClick: () => controller.chooseAccount(account),
        }))}
      />
    </Step>
  )
}

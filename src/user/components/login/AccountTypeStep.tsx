/*
 * Asks whether the new account is for a person or a company and hands the controller 'F' or 'J'.
 * CreateAccountStep tests `typePerson` for the same 'J' to choose its fields, so the letters have
 * to stay in step.
 */
import { Building2, User } from 'lucide-react'
import { ChoiceList } from './ChoiceList'
import { Step, type StepProps } from './Step'

export function AccountTypeStep({ controller }: StepProps) {
  return (
    <Step title="Qual tipo de conta você deseja criar?">
      <ChoiceList
        choices={[
          {
            Icon: User,
            label: 'Pessoa física',
            detail: 'Compras com o seu CPF',
            onClick: () => controller.chooseAccountTypeAndOpenForm('F'),
          },
          {
            Icon: Building2,
            label: 'Pessoa jurídica',
            detail: 'Compras com o CNPJ da empresa',
            onClick: () => controller.chooseAccountTypeAndOpenForm('J'),
          },
        ]}
      />
    </Step>
  )
}

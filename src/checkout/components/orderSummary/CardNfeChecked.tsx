import { FileText } from 'lucide-react'
import { useUser } from '#/appConfig/useScope'
import { getInvoiceRecipient } from '#/checkout/controllers/nf/getInvoiceRecipient'
import { ListRow } from '#/core/components/ListRow'
import { push } from '#/routes/stack'
import { ReviewCard } from './ReviewCard'

/** Shows to whom the invoice is made out. Companies don't see this card: their invoices are always made out to the company. */
export function CardNfeChecked() {
  const { user } = useUser()
  if (!user) return null
  const { name, cpf } = getInvoiceRecipient(user)
  return (
    <ReviewCard
      title="Dados para Nota Fiscal Eletrônica"
      changeLabel="Alterar informações da nota"
      onChange={() => push('NFPage', { fromSummary: true })}
    >
      <ListRow icon={<FileText size={24} aria-hidden />} title={name} text={`CPF: ${cpf}`} />
    </ReviewCard>
  )
}

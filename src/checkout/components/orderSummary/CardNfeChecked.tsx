import { FileText } from 'lucide-react'
import { useUser } from '#/appConfig/useScope'
import { ListRow } from '#/core/components/ListRow'
import { push } from '#/routes/stack'
import { ReviewCard } from './ReviewCard'

/** Whom a person's invoice is made out to. */
export function CardNfeChecked() {
  const { user } = useUser()
  if (!user) return null
  return (
    <ReviewCard
      title="Dados para Nota Fiscal Eletrônica"
      changeLabel="Alterar informações da nota"
      onChange={() => push('NFPage', { fromSummary: true })}
    >
      <ListRow
        icon={<FileText size={24} aria-hidden />}
        title={user.nameNF || user.name}
        text={`CPF: ${user.documentNFPersonalized || user.documentPersonalized}`}
      />
    </ReviewCard>
  )
}

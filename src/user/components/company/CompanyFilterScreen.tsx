/*
 * Shows a row per company, and a tap pushes the same rewards page again with the company's id as
 * `companyCode`. `RewardsLayout` then looks this id up among the customer's companies and shows
 * the rewards instead of this list.
 */
import { Building2 } from 'lucide-react'
import { ListRow } from '#/core/components/ListRow'
import { Panel } from '#/core/components/Panel'
import { TopBar } from '#/core/components/TopBar'
import type { CompanyModel } from '#/core/models/CompanyModel'
import { push } from '#/routes/stack'

/**
 * The keys are page names, and each value completes the sentence "consultar os …". `RewardsPage`
 * is derived from the keys, so another page needs an entry here before it can use this screen.
 */
const subjects = { KudoraPage: 'pontos', MyValleysPage: 'vales' }

export type RewardsPage = keyof typeof subjects

/** Lets the customer choose the company whose points or vouchers are shown. */
export const CompanyFilterScreen = ({ companies, page }: { companies: CompanyModel[]; page: RewardsPage }) => (
  <>
    <TopBar title="Empresas" />
    <main className="cards">
      <p>Escolha uma das empresas para consultar os {subjects[page]}!</p>
      <Panel isPadded={false}>
        {companies.map(({ idClient, corporateName, cnpjMasked }) => (
          <ListRow
            key={idClient}
            icon={<Building2 size={24} aria-hidden />}
            title={corporateName.charAt(0).toUpperCase() + corporateName.slice(1)}
            text={cnpjMasked}
            onClick={() => void push<RewardsPage>(page, { companyCode: idClient })}
          />
        ))}
      </Panel>
    </main>
  </>
)

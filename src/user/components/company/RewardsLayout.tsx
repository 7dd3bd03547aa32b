import { Fragment, type ReactNode } from 'react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { TopBar } from '#/core/components/TopBar'
import type { UserModel } from '#/core/models/UserModel'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { getCompany } from '#/user/controllers/customerLoaders'
import { PreloadedList } from '#/user/controllers/PreloadedList'
import { CompanyFilterScreen, type RewardsPage } from './CompanyFilterScreen'

type Props = {
  /** The page around this: the choice of a company opens it anew. */
  page: RewardsPage
  title: string
  /** What a guest would see here: "seus vales". */
  subject: string
  /** The company that was chosen. */
  companyCode: number | undefined
  skeleton?: ReactNode
  /** Given the customer code that the rewards are filed under: none for a buyer without any company. */
  children: (code: number | undefined, customer: UserModel) => ReactNode
}

/** Points and vouchers belong to a person or to a company: asks first which one, where a buyer has several. */
export const RewardsLayout = ({ title, subject, skeleton, children, ...choice }: Props) => (
  <RequireSignIn title={title} subject={subject} skeleton={skeleton && <div className="cards">{skeleton}</div>} hasOwnBar>
    {customer => {
      const rewards = (code?: number) => (
        <Fragment key={code}>
          <TopBar title={title} />
          <main className="cards">{children(code, customer)}</main>
        </Fragment>
      )
      if (customer.isPerson) return rewards(customer.idClient)
      return <CompanyRewards {...choice} customer={customer} title={title} skeleton={skeleton} rewards={rewards} />
    }}
  </RequireSignIn>
)

type CompanyRewardsProps = Pick<Props, 'page' | 'title' | 'companyCode' | 'skeleton'> & {
  customer: UserModel
  rewards: (code?: number) => ReactNode
}

function CompanyRewards({ customer: { companies }, page, title, companyCode, skeleton, rewards }: CompanyRewardsProps) {
  // they may come later than the buyer
  const controller = useController(() => new PreloadedList(getCompany, companies))
  // the page may have been opened by the buyer of another company, who has signed out since
  const company =
    companies.find(({ idClient }) => idClient === companyCode) ?? (companies.length === 1 ? companies[0] : undefined)
  if (company) return rewards(company.idClient)
  if (companies.length) return <CompanyFilterScreen companies={companies} page={page} />
  if (controller.value) return rewards()
  return (
    <>
      <TopBar title={title} />
      <main className="cards">
        <AsyncContent loader={controller} skeleton={skeleton}>
          {() => null}
        </AsyncContent>
      </main>
    </>
  )
}

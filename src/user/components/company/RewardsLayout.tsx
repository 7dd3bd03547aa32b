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
  /** The page that uses this layout. When the customer chooses a company, the page opens again with this company. */
  page: RewardsPage
  title: string
  /** What a guest must sign in to see, such as "seus vales". The invitation says "Para visualizar seus vales …". */
  subject: string
  /** The code of the chosen company. Undefined until the customer has chosen one. */
  companyCode: number | undefined
  skeleton?: ReactNode
  /**
   * If the customer buys for themselves, `code` is their own. If they buy for companies, it is the code of the chosen company, or
   * undefined if they have saved no company.
   */
  children: (code: number | undefined, customer: UserModel) => ReactNode
}

/** The layout of the pages for points and vouchers. A customer who buys for several companies first chooses one. */
export const RewardsLayout = ({ title, subject, skeleton, children, ...choice }: Props) => (
  <RequireSignIn title={title} subject={subject} skeleton={skeleton && <div className="cards">{skeleton}</div>} hasOwnBar>
    {customer => {
      const renderRewards = (code?: number) => (
        <Fragment key={code}>
          <TopBar title={title} />
          <main className="cards">{children(code, customer)}</main>
        </Fragment>
      )
      if (customer.isPerson) return renderRewards(customer.idClient)
      return <CompanyRewards {...choice} customer={customer} title={title} skeleton={skeleton} renderRewards={renderRewards} />
    }}
  </RequireSignIn>
)

type CompanyRewardsProps = Pick<Props, 'page' | 'title' | 'companyCode' | 'skeleton'> & {
  customer: UserModel
  renderRewards: (code?: number) => ReactNode
}

function CompanyRewards({ customer, page, title, companyCode, skeleton, renderRewards }: CompanyRewardsProps) {
  const { companies } = customer
  // loads the companies again: another phone may have changed them, and an empty list may come from a failed request
  const controller = useController(() => new PreloadedList(getCompany, companies))
  // undefined if no company is chosen, or if `companyCode` is left over from a customer who has signed out
  const chosenCompany = companies.find(({ idClient }) => idClient === companyCode)
  const onlyCompany = companies.length === 1 ? companies[0] : undefined
  const company = chosenCompany ?? onlyCompany
  if (company) return renderRewards(company.idClient)
  if (companies.length) return <CompanyFilterScreen companies={companies} page={page} />
  const hasLoaded = !!controller.value
  if (hasLoaded) return renderRewards()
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

/*
 * Shows the vouchers that belong to one customer code, with a hint on how to use them, or a
 * message if there are none. `RewardsLayout` supplies the code and tells whether it belongs to a
 * person. Only with a code is a `Loader` created to fetch the list; without one the empty message
 * appears at once and nothing is requested here.
 */
import { TicketPercent } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { EmptyPage } from '#/core/components/EmptyPage'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { Loader } from '#/core/Loader'
import { Menu } from '#/routes/Menu'
import { RewardsLayout } from '#/user/components/company/RewardsLayout'
import { ValleysTile } from '#/user/components/valleys/ValleysTile'
import styles from '#/user/components/valleys/valleys.module.css'
import { getMyValleys } from '#/user/repository/valleys'

/** The vouchers of a customer, or of a company that they buy for. */
export const MyValleysPage = ({ companyCode }: { companyCode?: number }) => (
  <>
    <RewardsLayout
      page="MyValleysPage"
      title="Meus Vales"
      subject="seus vales"
      companyCode={companyCode}
      skeleton={<PageSkeleton />}
    >
      {(code, { isPerson }) => (code === undefined ? <NoVouchers isCompany /> : <Vouchers code={code} isCompany={!isPerson} />)}
    </RewardsLayout>
    <Menu />
  </>
)

/**
 * `isCompany` doesn't affect the request; it only selects the wording if the list turns out to be
 * empty.
 */
function Vouchers({ code, isCompany }: { code: number; isCompany: boolean }) {
  // This `vouchers` is the loader. Inside `AsyncContent` the callback's parameter of the same name
  // hides it and holds the loaded list.
  const vouchers = useController(() => new Loader(() => getMyValleys(code)))
  return (
    <AsyncContent loader={vouchers} skeleton={<PageSkeleton />}>
      {vouchers =>
        vouchers.length ? (
          <>
            <Panel>
              <div className={styles.explanation}>
                <TicketPercent size={40} aria-hidden />
                <p>
                  Para utilizar os vales, basta inserir o código no carrinho de compras. Automaticamente será descontado o valor
                  no seu pedido.
                  <br />
                  <b>Fique atento aos prazos de validade dos vales.</b>
                </p>
              </div>
            </Panel>
            <ul className={styles.list}>
              {vouchers.map(valley => (
                <ValleysTile key={valley.valleyId} valley={valley} />
              ))}
            </ul>
          </>
        ) : (
          <NoVouchers isCompany={isCompany} />
        )
      }
    </AsyncContent>
  )
}

/**
 * Serves two cases: a list that was loaded but is empty, and a missing code, which the page treats
 * as a company's.
 */
const NoVouchers = ({ isCompany }: { isCompany: boolean }) => (
  <EmptyPage
    icon={<TicketPercent size={64} />}
    title="Ops, que pena!"
    text={isCompany ? 'Você não possui vales nesta empresa!' : 'Você ainda não possui vales!'}
  />
)

/**
 * Used twice, by the layout and then by the voucher list, so the placeholder keeps its shape from
 * one loading phase to the next.
 */
const PageSkeleton = () => (
  <>
    <Skeleton height={155} />
    <Skeleton height={107} />
    <Skeleton height={107} />
  </>
)

import { TicketPercent } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { EmptyPage } from '#/core/components/EmptyPage'
import { NetworkGate } from '#/core/components/NetworkGate'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { Loaded } from '#/core/Loaded'
import { Menu } from '#/routes/Menu'
import { RewardsOf } from '#/user/components/company/RewardsOf'
import { ValleysTile } from '#/user/components/valleys/ValleysTile'
import styles from '#/user/components/valleys/valleys.module.css'
import { getMyValleys } from '#/user/repository/valleys'

/** The vouchers of a customer, or of a company that they buy for. */
export const MyValleysPage = ({ companyCode }: { companyCode?: number }) => (
  <>
    <RewardsOf page="MyValleysPage" title="Meus Vales" subject="seus vales" companyCode={companyCode} skeleton={<Outline />}>
      {(code, { isPerson }) => (code === undefined ? <None isCompany /> : <Vouchers code={code} isCompany={!isPerson} />)}
    </RewardsOf>
    <Menu />
  </>
)

function Vouchers({ code, isCompany }: { code: number; isCompany: boolean }) {
  const vouchers = useController(() => new Loaded(() => getMyValleys(code)))
  return (
    <NetworkGate of={vouchers} skeleton={<Outline />}>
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
          <None isCompany={isCompany} />
        )
      }
    </NetworkGate>
  )
}

const None = ({ isCompany }: { isCompany: boolean }) => (
  <EmptyPage
    icon={<TicketPercent size={64} />}
    title="Ops, que pena!"
    text={isCompany ? 'Você não possui vales nesta empresa!' : 'Você ainda não possui vales!'}
  />
)

const Outline = () => (
  <>
    <Skeleton height={155} />
    <Skeleton height={107} />
    <Skeleton height={107} />
  </>
)

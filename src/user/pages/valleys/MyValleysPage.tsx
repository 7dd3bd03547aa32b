import { TicketPercent } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { NetworkGate } from '#/core/components/NetworkGate'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { Menu } from '#/routes/Menu'
import { RewardsOf } from '#/user/components/company/RewardsOf'
import { ValleysTile } from '#/user/components/valleys/ValleysTile'
import styles from '#/user/components/valleys/valleys.module.css'
import { MyValleysController } from '#/user/controllers/valleys/MyValleysController'

/** The vouchers of a customer, or of a company that they buy for. */
export const MyValleysPage = ({ companyCode }: { companyCode?: number }) => (
  <>
    <RewardsOf page="MyValleysPage" title="Meus Vales" subject="seus vales" companyCode={companyCode} skeleton={<Outline />}>
      {(code, { typePerson }) =>
        code === undefined ? <None isCompany /> : <Vouchers code={code} isCompany={typePerson !== 'F'} />
      }
    </RewardsOf>
    <Menu />
  </>
)

function Vouchers({ code, isCompany }: { code: number; isCompany: boolean }) {
  const { valleys, isLoading, hasFailed, load } = useController(() => new MyValleysController(code))
  return (
    <NetworkGate isLoading={isLoading} hasFailed={hasFailed} onRetry={load} skeleton={<Outline />}>
      {valleys.length ? (
        <>
          <Panel>
            <div className={styles.explanation}>
              <TicketPercent size={40} aria-hidden />
              <p>
                Para utilizar os vales, basta inserir o código no carrinho de compras. Automaticamente será descontado o valor no
                seu pedido.
                <br />
                <b>Fique atento aos prazos de validade dos vales.</b>
              </p>
            </div>
          </Panel>
          <ul className={styles.list}>
            {valleys.map(valley => (
              <ValleysTile key={valley.valleyId} valley={valley} />
            ))}
          </ul>
        </>
      ) : (
        <None isCompany={isCompany} />
      )}
    </NetworkGate>
  )
}

const None = ({ isCompany }: { isCompany: boolean }) => (
  <Panel>
    <p className={styles.none}>
      <b>Ops, que pena!</b>
      <br />
      {isCompany ? 'Você não possui vales nesta empresa!' : 'Você ainda não possui vales!'}
    </p>
  </Panel>
)

const Outline = () => (
  <>
    <Skeleton height={155} />
    <Skeleton height={107} />
    <Skeleton height={107} />
  </>
)

/*
 * Shows the points of one code: balance, filter and movements, or a notice if there is nothing to
 * list. The layout passes its child function either a code or undefined. Undefined leads straight
 * to the notice, while a number mounts `Statement`, which creates a controller for it. That
 * controller is the shared state: `AsyncContent` loads through it, the dropdown writes the filter
 * to it, and `Movements` receives it whole.
 */
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { DropdownButtonFormField } from '#/core/components/DropdownButtonFormField'
import { EmptyPage } from '#/core/components/EmptyPage'
import { KudoraMark } from '#/core/components/icons/KudoraMark'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { formatPoints } from '#/core/utils/money'
import { Menu } from '#/routes/Menu'
import { push } from '#/routes/stack'
import { RewardsLayout } from '#/user/components/company/RewardsLayout'
import styles from '#/user/components/kudora/kudora.module.css'
import { Movements } from '#/user/components/kudora/Movements'
import { KudoraController, type KudoraFilter, kudoraFilters } from '#/user/controllers/kudora/KudoraController'

/**
 * Used when there is no code at all, and also by two of the filter texts below, so a new wording
 * shows up in all three places.
 */
const noPointsInThisCompany = 'Você não possui Kudora nesta empresa!'

/** The loyalty points of a customer, or of a company that they buy for. */
export const KudoraPage = ({ companyCode }: { companyCode?: number }) => (
  <>
    <RewardsLayout
      page="KudoraPage"
      title="Meus Kudora"
      subject="seus Kudora"
      companyCode={companyCode}
      skeleton={<PageSkeleton />}
    >
      {(code, { isPerson }) =>
        code === undefined ? <NoPoints text={noPointsInThisCompany} /> : <Statement code={code} isCompany={!isPerson} />
      }
    </RewardsLayout>
    <Menu />
  </>
)

/**
 * `extract` decides whether the dropdown appears, `movements` whether there is a list. With 3
 * entries in `extract` but no `movements`, the dropdown stays above the notice, so the customer
 * can pick another filter. With a total of 0 and an empty `extract`, the notice stands alone.
 */
function Statement({ code, isCompany }: { code: number; isCompany: boolean }) {
  const controller = useController(() => new KudoraController(code))
  const { movements, currentFilter } = controller
  return (
    <AsyncContent loader={controller} skeleton={<PageSkeleton />}>
      {({ totalReleased, extract }) => (
        <>
          {(totalReleased > 0 || extract.length > 0) && <Balance total={totalReleased} />}
          {extract.length > 0 && (
            <DropdownButtonFormField
              label="Mostrar"
              items={kudoraFilters.map(value => ({ value, label: value }))}
              value={currentFilter}
              onChange={filter => controller.setFilter(filter)}
            />
          )}
          {movements.length ? (
            <Movements controller={controller} />
          ) : (
            <NoPoints text={getNoPointsText(currentFilter, isCompany)} />
          )}
        </>
      )}
    </AsyncContent>
  )
}

const Balance = ({ total }: { total: number }) => (
  <Panel>
    <div className={styles.balance}>
      <KudoraMark size={48} />
      Kudora Disponíveis:
      <p className={styles.amount}>
        <b>{formatPoints(total)}</b> Kudora
      </p>
      <button type="button" className={styles.link} onClick={() => void push('KudoraRegulation')}>
        Veja o regulamento completo
      </button>
    </div>
  </Panel>
)

const NoPoints = ({ text }: { text: string }) => <EmptyPage icon={<KudoraMark size={64} />} title="Ops, que pena!" text={text} />

/**
 * The `Record` type makes the compiler reject a filter without a text. `isCompany` changes only
 * the text for 'Kudora Ganhos'.
 */
function getNoPointsText(filter: KudoraFilter, isCompany: boolean) {
  const texts: Record<KudoraFilter, string> = {
    'Kudora Em Liberação': 'Você não possui Kudora em liberação!',
    'Kudora Expirados/Cancelados': 'Você não possui Kudora expirados/cancelados!',
    'Kudora Ganhos': isCompany ? noPointsInThisCompany : 'Você não possui Kudora',
    'Kudora Utilizados': 'Você não possui Kudora utilizados!',
    // not a mistake: private customers get this text too, although it mentions a company
    'Todos os Kudora': noPointsInThisCompany,
  }
  return texts[filter]
}

/**
 * Serves both waits, the layout's and then the statement's, so the placeholder keeps its shape
 * from one to the other.
 */
const PageSkeleton = () => (
  <>
    <Skeleton height={190} />
    <Skeleton height={56} />
    {[1, 2, 3, 4].map(row => (
      <Skeleton key={row} height={56} />
    ))}
  </>
)

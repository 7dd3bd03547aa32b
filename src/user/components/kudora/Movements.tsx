/*
 * Turns the controller's movements into expandable panels, each with a short head and a body of
 * details. The controller decides which one is open: a tap reports a position, which is mapped
 * back to the movement at the same index, so the panels must keep the order of `movements`.
 */
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import { Panel } from '#/core/components/Panel'
import { formatPoints } from '#/core/utils/money'
import type { KudoraController } from '#/user/controllers/kudora/KudoraController'
import type { PointsMovement } from '#/user/models/kudora/MyKudoraDataModel'
import styles from './kudora.module.css'

/** Lists the points that were earned and spent. A tap on an entry shows its details. */
export function Movements({ controller }: { controller: KudoraController }) {
  // Nothing here subscribes to the controller, so a toggle becomes visible when the parent renders
  // again. The open entry is found by identity: a copy with equal values wouldn't count as open.
  const { movements, openedMovement } = controller
  return (
    <Panel isPadded={false}>
      <ExpansionPanelList
        panels={movements.map(movement => ({
          isOpen: movement === openedMovement,
          header: <Head {...movement} />,
          body: <Details {...movement} />,
        }))}
        onExpansion={position => controller.toggleMovementDetails(movements[position]!)}
      />
    </Panel>
  )
}

/**
 * Only exactly 1 gets the singular "Pt"; 0 and 2 both get "Pts". The kind is also set as a data
 * attribute, so that styles can depend on it.
 */
const Head = ({ points, kind }: PointsMovement) => (
  <span className={styles.head}>
    {`${formatPoints(points)} ${points === 1 ? 'Pt' : 'Pts'}`}
    <span className={styles.kind} data-kind={kind}>
      {kind}
    </span>
  </span>
)

/**
 * Dates and value appear just as the model holds them; only the points in the head are formatted.
 */
const Details = ({ receivedDate, expiryDate, value, kind, description }: PointsMovement) => (
  <div className={styles.details}>
    <dl>
      <div>
        <dt>Data Recebida</dt>
        <dd>{receivedDate}</dd>
      </div>
      <div>
        <dt>Expira</dt>
        <dd>{expiryDate}</dd>
      </div>
      <div>
        <dt>Valor</dt>
        <dd className={styles.kind} data-kind={kind}>
          {value}
        </dd>
      </div>
    </dl>
    <p>{description}</p>
  </div>
)

import { Amount } from '#/core/components/Amount'
import { Panel } from '#/core/components/Panel'
import { PixSteps } from '#/core/components/PixSteps'
import { RequireOrderOwner } from '#/user/components/tracking/RequireOrderOwner'
import styles from './PixPage.module.css'
import type { TrackingPages } from './table'

/** Explains how to pay an order by PIX. Opened from an order that hasn't been paid yet. */
export const PixPage = ({ customer, code, expiry, amount }: TrackingPages['PixPage']) => (
  <RequireOrderOwner customer={customer} title="Como pagar com pix" worksOffline>
    <main className="cards">
      <Panel>
        <PixSteps code={code} expiry={expiry} />
        <p className={styles.total}>
          Total:
          <b>
            <Amount value={Number(amount)} />
          </b>
        </p>
      </Panel>
    </main>
  </RequireOrderOwner>
)

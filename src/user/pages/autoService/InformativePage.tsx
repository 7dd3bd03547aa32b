/*
 * Shows the information text of the request's node and, if more steps follow, a button that
 * continues with them.
 */
import { Panel } from '#/core/components/Panel'
import { SafeHtml } from '#/core/components/SafeHtml'
import { MoreHelpButton } from '#/user/components/autoService/MoreHelpButton'
import { ServicePage } from '#/user/components/autoService/ServicePage'
import styles from './InformativePage.module.css'
import type { ServiceStep } from './table'

/** Shows information about the customer's problem, which often solves it without a ticket. */
export function InformativePage({ controller, request }: ServiceStep) {
  // Text counts as HTML only if it contains a `p` tag without attributes. Other text becomes a
  // plain paragraph in which React escapes everything, so a lone `b` tag would appear as typed
  // characters.
  const { information } = request.node
  return (
    <ServicePage controller={controller}>
      <main className="cards">
        <h2>Informação Importante</h2>
        <Panel>
          {information.includes('<p>') ? (
            <SafeHtml html={information} keepsLinks />
          ) : (
            <p className={styles.text}>{information}</p>
          )}
        </Panel>
        {!!request.followUps.length && (
          <MoreHelpButton onTap={() => controller.onTapValidationsActions({ ...request, isInformativeScreen: true })} />
        )}
      </main>
    </ServicePage>
  )
}

import { ForeignHtml } from '#/core/components/ForeignHtml'
import { Panel } from '#/core/components/Panel'
import { MoreHelp } from '#/user/components/autoService/MoreHelp'
import { ServicePage } from '#/user/components/autoService/ServicePage'
import styles from './InformativePage.module.css'
import type { ServiceStep } from './table'

/** Often what there is to read is help enough. */
export function InformativePage({ controller, request }: ServiceStep) {
  const { information } = request.node
  return (
    <ServicePage controller={controller}>
      <main className="cards">
        <h2>Informação Importante</h2>
        <Panel>
          {information.includes('<p>') ? (
            <ForeignHtml html={information} hasLinks />
          ) : (
            <p className={styles.text}>{information}</p>
          )}
        </Panel>
        {!!request.followUps.length && (
          <MoreHelp onTap={() => controller.onTapValidationsActions({ ...request, isInformativeScreen: true })} />
        )}
      </main>
    </ServicePage>
  )
}

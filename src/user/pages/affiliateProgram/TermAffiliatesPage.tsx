/*
 * Shows the affiliate terms above a footer that either confirms an earlier acceptance or asks for
 * one. Accepting and cancelling both close the page, and the value passed on closing is the answer
 * for the page that opened it.
 */
import { Data } from '#/appConfig/Data'
import { useUser } from '#/appConfig/useScope'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { Panel } from '#/core/components/Panel'
import { TopBar } from '#/core/components/TopBar'
import { useHasBeenNearScreen } from '#/core/components/useHasBeenNearScreen'
import { usePageId } from '#/routes/PageStack'
import { closePage } from '#/routes/stack'
import { AcceptedBadge } from '#/user/components/affiliateProgram/AcceptedBadge'
import { TermAffiliatesTextWidget } from '#/user/components/affiliateProgram/TermAffiliatesTextWidget'
import styles from './TermAffiliatesPage.module.css'

/** The terms of the affiliate programme. They can be accepted only after scrolling to their end. */
export function TermAffiliatesPage() {
  const page = usePageId()
  // This page has no sign-in check of its own, so `user` may be absent. The footer then shows the
  // accept and cancel buttons.
  const { user } = useUser()
  // The marker is the empty element after the footer. `hasReachedEnd` keeps the accept button
  // disabled until that element has come into view.
  const [endMarker, hasReachedEnd] = useHasBeenNearScreen<HTMLDivElement>(0)
  const isAccepted = true
  const accept = () => closePage(page, isAccepted)
  // Closes without a value, which `AffiliateProgramPage` treats as a refusal.
  const cancel = () => closePage(page)

  return (
    <>
      <TopBar title="Programa de Afiliados" />
      <main className="cards">
        <Panel>
          <TermAffiliatesTextWidget />
        </Panel>
      </main>
      <footer className={styles.foot}>
        {user?.isAffiliate && Data.genericConfig.bitPainelAfiliados ? (
          <AcceptedBadge>Aceito</AcceptedBadge>
        ) : (
          <>
            <p>Leia os termos de uso antes de aceitar.</p>
            <ButtonBackgroundColorWidget disabled={!hasReachedEnd} onClick={accept}>
              Aceitar
            </ButtonBackgroundColorWidget>
            <ButtonOutilneWidget onClick={cancel}>Cancelar</ButtonOutilneWidget>
          </>
        )}
      </footer>
      {/* below the sticky footer, so that it becomes visible only at the end of the page */}
      <div ref={endMarker} className={styles.end} />
    </>
  )
}

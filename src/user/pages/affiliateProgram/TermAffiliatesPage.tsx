import { useEffect, useRef, useState } from 'react'
import { Data } from '#/appConfig/Data'
import { useUser } from '#/appConfig/useScope'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { Panel } from '#/core/components/Panel'
import { TopBar } from '#/core/components/TopBar'
import { usePageId } from '#/routes/PageStack'
import { closePage } from '#/routes/stack'
import { AcceptedBadge } from '#/user/components/affiliateProgram/AcceptedBadge'
import { TermAffiliatesTextWidget } from '#/user/components/affiliateProgram/TermAffiliatesTextWidget'
import styles from './TermAffiliatesPage.module.css'

/** Only who has come to the end of the terms can accept them. */
export function TermAffiliatesPage() {
  const page = usePageId()
  const { user } = useUser()
  const end = useRef<HTMLDivElement>(null)
  const [hasReachedEnd, setReachedEnd] = useState(false)
  const close = (isAccepted?: true) => page && closePage(page, isAccepted)

  useEffect(() => {
    const observer = new IntersectionObserver(entries => entries.some(each => each.isIntersecting) && setReachedEnd(true))
    observer.observe(end.current!)
    return () => observer.disconnect()
  }, [])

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
            <ButtonBackgroundColorWidget disabled={!hasReachedEnd} onClick={() => close(true)}>
              Aceitar
            </ButtonBackgroundColorWidget>
            <ButtonOutilneWidget onClick={() => close()}>Cancelar</ButtonOutilneWidget>
          </>
        )}
      </footer>
      {/* below the foot, which always stays in sight */}
      <div ref={end} className={styles.end} />
    </>
  )
}

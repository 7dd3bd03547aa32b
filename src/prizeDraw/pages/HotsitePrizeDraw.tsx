import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { LoadWidget } from '#/core/components/LoadWidget'
import { TopBar } from '#/core/components/TopBar'
import { OurSnackbar } from '#/core/OurSnackbar'
import { Environment } from '#/core/settings'
import { launchUrl } from '#/platform/launchUrl'
import { promotionAddress } from '#/platform/promotionSite'
import { usePageId } from '#/routes/PageStack'
import { closePage, push } from '#/routes/stack'
import styles from './HotsitePrizeDraw.module.css'

const maxLoadTime = 15_000
const closeDelay = 2000

/** The promotion's page on the store's site. It runs in a frame that can reach nothing of the app. */
export function HotsitePrizeDraw() {
  const page = usePageId()
  const frame = useRef<HTMLIFrameElement>(null)
  const [isLoading, setLoading] = useState(true)

  const fail = useEffectEvent(() => {
    OurSnackbar.snackBarOf(true, 'Erro ao carregar a tela, tente novamente')
    setTimeout(() => page && closePage(page), closeDelay)
  })

  useEffect(() => {
    if (promotionAddress || !page) return
    launchUrl(Environment.storeWebAddress + Environment.promotionPage)
    closePage(page)
  }, [page])

  useEffect(() => {
    if (!isLoading) return
    const timer = setTimeout(fail, maxLoadTime)
    return () => clearTimeout(timer)
  }, [isLoading])

  // the site says when it is there, and which of the store's pages the customer wants
  useEffect(() => {
    function listen({ source, data }: MessageEvent) {
      if (source !== frame.current?.contentWindow) return
      setLoading(false)
      if (typeof data?.search === 'string') void push('SearchPage', { text: data.search.slice(0, 100) })
    }
    addEventListener('message', listen)
    return () => removeEventListener('message', listen)
  }, [])

  return (
    <>
      <TopBar title={<span className="sr-only">Promoção</span>} />
      <main data-is-wide className={styles.page}>
        <iframe ref={frame} title="Promoção" sandbox="allow-scripts" src={promotionAddress} />
        {isLoading && <LoadWidget isVeil message="Carregando..." />}
      </main>
    </>
  )
}

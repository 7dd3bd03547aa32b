import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { LoadWidget } from '#/core/components/LoadWidget'
import { TopBar } from '#/core/components/TopBar'
import { showError } from '#/core/OurSnackbar'
import { Environment } from '#/core/settings'
import { launchUrl } from '#/platform/launchUrl'
import { promotionAddress } from '#/platform/promotionSite'
import { usePageId } from '#/routes/PageStack'
import { closePage, push } from '#/routes/stack'
import styles from './HotsitePrizeDraw.module.css'

const maxLoadTime = 15_000
const closeDelay = 2000
const maxSearchLength = 100

/**
 * Shows the promotion's page of the store's web site, in a frame without access to the app.
 * The installed app can't isolate such a frame, so it opens the page in the browser instead.
 */
export function HotsitePrizeDraw() {
  const page = usePageId()
  const frame = useRef<HTMLIFrameElement>(null)
  const [isLoading, setLoading] = useState(true)

  const showFailureAndClose = useEffectEvent(() => {
    showError('Erro ao carregar a tela, tente novamente')
    setTimeout(() => closePage(page), closeDelay)
  })

  useEffect(() => {
    if (promotionAddress || !page) return
    launchUrl(Environment.storeWebAddress + Environment.promotionPage)
    closePage(page)
  }, [page])

  useEffect(() => {
    if (!isLoading) return
    const timer = setTimeout(showFailureAndClose, maxLoadTime)
    return () => clearTimeout(timer)
  }, [isLoading])

  useEffect(() => {
    function handleFrameMessage({ source, data }: MessageEvent) {
      const isFromFrame = source === frame.current?.contentWindow
      if (!isFromFrame) return
      setLoading(false) // the first message means that the page has loaded
      const searchText = data?.search // set if the customer has tapped a link
      if (typeof searchText === 'string') void push('SearchPage', { text: searchText.slice(0, maxSearchLength) })
    }
    addEventListener('message', handleFrameMessage)
    return () => removeEventListener('message', handleFrameMessage)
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

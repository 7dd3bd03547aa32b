import {
  type ComponentType,
  createContext,
  type MouseEvent,
  memo,
  type ReactNode,
  useContext,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { configurationChanges } from '#/appConfig/configurations'
import { useNotifier } from '#/core/ChangeNotifier'
import { WithoutNetwork } from '#/core/components/WithoutNetwork'
import { isAndroid } from '#/core/settings'
import { reloadApp } from '#/platform/reloadApp'
import { isNativeApp } from '#/platform/shell'
import { ErrorBoundary } from './ErrorBoundary'
import { Menu } from './Menu'
import styles from './PageStack.module.css'
import { type PageName, pages } from './pages'
import { type Entry, getLoadedPage, goBack, preloadPage, stack } from './stack'
import { cancelEvent, getLastTapPosition, ignoreTapsBriefly } from './strayTaps'

const PageId = createContext('')

/** Returns the id of the page that contains the component. `closePage` needs it. */
export const usePageId = () => useContext(PageId)

const SetTitle = createContext<(title: string) => void>(() => {})

/** Replaces the general title of the page with one that says what it shows, such as the name of a product. */
export function usePageTitle(title: string | undefined) {
  const setTitle = useContext(SetTitle)
  // a layout effect runs before a screen reader can read the old title
  useLayoutEffect(() => {
    if (title) setTitle(title)
  }, [title, setTitle])
}

/** False until the first page is drawn. That page doesn't get the focus, because `focus()` would delay the start of the app. */
let isFirstPageDrawn = false

/** Draws all open pages, one over the other. While the code of a new page is loading, the earlier pages stay visible. */
export function PageStack() {
  const { entries, top, isReset } = useNotifier(stack)
  const lastDrawnEntries = useRef(entries)
  /** The id of the last page whose code has arrived, or couldn't be loaded. */
  const [settledPage, setSettledPage] = useState<string>()
  const isLoading = !!top && !getLoadedPage(top.name) && top.id !== settledPage
  const drawnEntries = isLoading && !isReset ? lastDrawnEntries.current : entries
  const isNextPageLoading = drawnEntries !== entries

  useLayoutEffect(() => {
    lastDrawnEntries.current = drawnEntries
  }, [drawnEntries])

  useEffect(() => {
    if (!isLoading) return
    const endLoading = () => setSettledPage(top.id)
    preloadPage(top.name).then(endLoading, endLoading)
  }, [isLoading, top])

  return (
    <>
      {drawnEntries.map((entry, index) => (
        <PageFrame
          key={entry.id}
          entry={entry}
          isOnTop={index === drawnEntries.length - 1}
          isFirst={index === 0}
          isNextPageLoading={isNextPageLoading}
          hasLoadingEnded={entry.id === settledPage}
        />
      ))}
      {isNextPageLoading && (
        <span className={styles.awaited} style={getLastTapPosition()} role="status" aria-label="Carregando" data-awaited />
      )}
    </>
  )
}

type FrameProps = {
  entry: Entry
  isOnTop: boolean
  isFirst: boolean
  isNextPageLoading: boolean
  /** True when the request for the page's code has ended, also if it has failed. */
  hasLoadingEnded: boolean
}

/** Only the menu and the back button work while the next page is loading. Any other tap would open a second page. */
function cancelTapUnlessMenuOrBack(event: MouseEvent) {
  const isMenuOrBack = (event.target as Element).closest('nav, [aria-label="Voltar"]')
  if (!isMenuOrBack) cancelEvent(event)
}

/** Draws an open page. When another page opens or closes, `memo` draws this page again only if one of its props has changed. */
const PageFrame = memo(({ entry, isOnTop, isFirst, isNextPageLoading, hasLoadingEnded }: FrameProps) => {
  // draws the page again when the shop's settings, which a service sends, have changed
  useNotifier(configurationChanges)
  const frame = useRef<HTMLElement>(null)
  const lastFocused = useRef<Element | null>(null)
  const [title, setTitle] = useState(pages[entry.name].title)
  // after a reload, a covered page is drawn, and its code loaded, only when the customer returns to it
  const [wasOnTop, setWasOnTop] = useState(isOnTop)
  if (isOnTop && !wasOnTop) setWasOnTop(true)

  useLayoutEffect(() => {
    if (!isOnTop) return
    ignoreTapsBriefly()
    removeCaretFromCoveredPage()
    const page = frame.current
    moveFocusIntoPage(page, lastFocused.current)
    isFirstPageDrawn = true
    const saveFocus = () => {
      lastFocused.current = document.activeElement
    }
    page?.addEventListener('focusin', saveFocus)
    return () => page?.removeEventListener('focusin', saveFocus)
  }, [isOnTop])

  useLayoutEffect(() => {
    if (isOnTop) document.title = `${title} | Torvale`
  }, [isOnTop, title])

  const renderFailure = (retry: () => unknown) => (
    <>
      <main>
        <WithoutNetwork message="Não foi possível abrir esta página" onRetry={retry} />
      </main>
      {isFirst ? (
        <Menu />
      ) : (
        <button type="button" className={styles.back} onClick={goBack}>
          Voltar
        </button>
      )}
    </>
  )

  return (
    // biome-ignore lint/a11y/useSemanticElements: its `main` is the landmark, and it is no fieldset
    <section
      ref={frame}
      className={styles.page}
      role="group"
      aria-label={title}
      tabIndex={-1}
      inert={!isOnTop}
      data-page={entry.name}
      data-first={isFirst || undefined}
      onClickCapture={isNextPageLoading ? cancelTapUnlessMenuOrBack : undefined}
    >
      <PageId value={entry.id}>
        <SetTitle value={setTitle}>
          <ErrorBoundary fallback={renderFailure}>
            {wasOnTop && <PageContent entry={entry} hasLoadingEnded={hasLoadingEnded} renderFailure={renderFailure} />}
          </ErrorBoundary>
        </SetTitle>
      </PageId>
    </section>
  )
})

/**
 * Focuses the element that had the focus when the page was covered. If there is none, the page itself gets the focus, or its
 * title in the iPhone app.
 */
function moveFocusIntoPage(page: HTMLElement | null, lastFocused: Element | null) {
  const canRestoreFocus = lastFocused instanceof HTMLElement && lastFocused.isConnected
  if (page && canRestoreFocus) {
    // Chromium sometimes leaves the page hidden if something in it gets the focus before the browser has noticed that the page
    // isn't covered any more. Reading a style makes it notice.
    getComputedStyle(page).getPropertyValue('visibility')
    return lastFocused.focus({ preventScroll: true })
  }
  const isFocusInPage = page?.contains(document.activeElement)
  // the page that the app starts with doesn't get the focus, because that would delay the start
  if (!page || !isFirstPageDrawn || isFocusInPage) return
  // An iPhone's screen reader doesn't follow the focus to a whole page, but goes on reading at the height of the last tap. So
  // the page's title gets the focus there.
  const isIphoneApp = isNativeApp && !isAndroid
  const target = (isIphoneApp && page.querySelector('h1')) || page
  target.tabIndex = -1 // a title can't get the focus without this
  target.focus({ preventScroll: true })
}

/** Removes a text cursor that was left on a covered page: the browser would search all hidden content for it in every frame. */
function removeCaretFromCoveredPage() {
  const selection = getSelection()
  const isOnCoveredPage = !!selection?.anchorNode?.parentElement?.closest('[inert]')
  if (isOnCoveredPage) selection?.removeAllRanges()
}

type ContentProps = { entry: Entry; hasLoadingEnded: boolean; renderFailure: (retry: () => unknown) => ReactNode }

/** Draws the page's component. While its code is loading, draws a spinner. If the code can't be loaded, draws the failure. */
function PageContent({ entry, hasLoadingEnded, renderFailure }: ContentProps) {
  const [Page, retryLoading] = useLoadedPage(entry.name)
  // The content appears when the page's code has arrived. If the customer taps at that moment, they mean what they saw before.
  useLayoutEffect(() => {
    if (Page) ignoreTapsBriefly()
  }, [Page])

  if (Page) return <Page {...entry.params} {...entry.memoryOnly} />
  if (!hasLoadingEnded) return <p className={styles.waiting} role="status" aria-label="Carregando" />
  return renderFailure(retryLoading)
}

/** Returns the page's component, or undefined if its code isn't loaded, and a function that tries again to load the code. */
function useLoadedPage(name: PageName) {
  const [, redraw] = useState({})
  async function retryLoading() {
    try {
      await preloadPage(name)
      // `getLoadedPage` now returns the page, but React draws it only after a change of a state: a new object is such a change
      redraw({})
    } catch {
      // A new version of the app may have replaced the files on the server. A reload gets the new files.
      await reloadApp()
    }
  }
  return [getLoadedPage(name) as ComponentType<object> | undefined, retryLoading] as const
}

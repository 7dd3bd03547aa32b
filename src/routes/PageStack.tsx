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
import { reloadApp } from '#/platform/reloadApp'
import { ErrorBoundary } from './ErrorBoundary'
import { Menu } from './Menu'
import styles from './PageStack.module.css'
import { pages } from './pages'
import { type Entry, getLoadedPage, goBack, preloadPage, stack } from './stack'
import { cancelEvent, getLastTapPosition, ignoreTapsBriefly } from './strayTaps'

const PageId = createContext('')

/** Returns the id of the page around a component, for `closePage`. */
export const usePageId = () => useContext(PageId)

const SetTitle = createContext<(title: string) => void>(() => {})

/** Gives the page around a component a title that says what it shows, instead of the one in the page's table. */
export function usePageTitle(title: string | undefined) {
  const setTitle = useContext(SetTitle)
  // a layout effect, so that a screen reader never reads the other title
  useLayoutEffect(() => {
    if (title) setTitle(title)
  }, [title, setTitle])
}

/** False until the first page is drawn. That page gets no focus, because this would slow down the start by an extra layout. */
let hasDrawnPage = false

/**
 * Draws all open pages, one over the other. Those below keep their state and their scroll position. While the code of a new page
 * is loading, the earlier pages stay visible.
 */
export function PageStack() {
  const { entries, top, isReset } = useNotifier(stack)
  const lastDrawnEntries = useRef(entries)
  /** The id of the page whose code was requested last. It is set once the code has arrived or can't be loaded. */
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
        <span className={styles.awaited} style={getLastTapPosition()} role="status" aria-label="Carregando" />
      )}
    </>
  )
}

type FrameProps = {
  entry: Entry
  isOnTop: boolean
  isFirst: boolean
  /** The customer has opened or closed a page, and the code of the one that comes next is still loading. */
  isNextPageLoading: boolean
  /** The request for the page's code has ended. If the code is still missing, it has failed. */
  hasLoadingEnded: boolean
}

/**
 * While the next page is loading, only the menu and the back button work, for a customer who changes their mind. Any other tap
 * would open a second page.
 */
function ignoreTapWhileLoading(event: MouseEvent) {
  const isMenuOrBack = (event.target as Element).closest('nav, [aria-label="Voltar"]')
  if (!isMenuOrBack) cancelEvent(event)
}

/**
 * Draws one page. `memo` keeps the pages below from being drawn again whenever another page opens or closes. After a change of
 * the store's configurations, all pages are drawn again.
 */
const PageFrame = memo(({ entry, isOnTop, isFirst, isNextPageLoading, hasLoadingEnded }: FrameProps) => {
  useNotifier(configurationChanges)
  const frame = useRef<HTMLElement>(null)
  const lastFocused = useRef<Element | null>(null)
  const [title, setTitle] = useState(pages[entry.name].title)
  // after a reload, a page below is empty until the customer returns to it
  const [wasOnTop, setWasOnTop] = useState(isOnTop)
  if (isOnTop && !wasOnTop) setWasOnTop(true)

  useLayoutEffect(() => {
    if (!isOnTop) return
    ignoreTapsBriefly()
    removeCaretFromCoveredPage()
    const page = frame.current
    const previous = lastFocused.current
    const hasFocus = page?.contains(document.activeElement)
    if (previous instanceof HTMLElement && previous.isConnected) previous.focus({ preventScroll: true })
    else if (hasDrawnPage && !hasFocus) page?.focus({ preventScroll: true })
    hasDrawnPage = true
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
      onClickCapture={isNextPageLoading ? ignoreTapWhileLoading : undefined}
    >
      <PageId value={entry.id}>
        <SetTitle value={setTitle}>
          <ErrorBoundary fallback={renderFailure}>
            {wasOnTop && <PageContent entry={entry} renderFailure={hasLoadingEnded ? renderFailure : undefined} />}
          </ErrorBoundary>
        </SetTitle>
      </PageId>
    </section>
  )
})

/** Removes a text cursor that was left on a covered page: the browser would search all hidden content for it in every frame. */
function removeCaretFromCoveredPage() {
  const selection = getSelection()
  if (selection?.anchorNode?.parentElement?.closest('[inert]')) selection.removeAllRanges()
}

type ContentProps = { entry: Entry; renderFailure?: (retry: () => unknown) => ReactNode }

/** Draws the page's component. Without its code, draws the failure, or a spinner if `renderFailure` is undefined. */
function PageContent({ entry, renderFailure }: ContentProps) {
  const [, redraw] = useState(0)
  const Page = getLoadedPage(entry.name) as ComponentType<object> | undefined
  // the content may appear long after the page has opened, when its code arrives
  useLayoutEffect(() => {
    if (Page) ignoreTapsBriefly()
  }, [Page])
  if (Page) return <Page {...entry.params} {...entry.memoryOnly} />
  if (!renderFailure) return <p className={styles.waiting} role="status" aria-label="Carregando" />
  return renderFailure(() => preloadPage(entry.name).then(() => redraw(count => count + 1), reloadApp))
}

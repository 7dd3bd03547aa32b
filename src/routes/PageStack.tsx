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
import { back, type Entry, getLoadedPage, preload, stack } from './stack'
import { cancelEvent, getLastTapPosition, ignoreTapsBriefly } from './strayTaps'

const PageId = createContext('')

/** The id of the page around a component, for `closePage`. */
export const usePageId = () => useContext(PageId)

const SetTitle = createContext<(title: string) => void>(() => {})

/** Names the page around a component after what it shows, in place of its name in the table. */
export function usePageTitle(title: string | undefined) {
  const setTitle = useContext(SetTitle)
  // before anybody hears the other name
  useLayoutEffect(() => {
    if (title) setTitle(title)
  }, [title, setTitle])
}

/** Whether the app shows anything yet: its first page needs no focus, which would cost a layout of its own. */
let hasOpened = false

/**
 * All pages lie here one over the other; those below keep their state and their place. Until the code of a new one has come,
 * what was there before stays in sight.
 */
export function PageStack() {
  const { entries, top, isReset } = useNotifier(stack)
  const before = useRef(entries)
  /** The page whose code was last waited for: it has come, or can't be had. */
  const [fetched, setFetched] = useState<string>()
  const isAwaited = !!top && !getLoadedPage(top.name) && top.id !== fetched
  const shown = isAwaited && !isReset ? before.current : entries
  const isLeaving = shown !== entries

  useLayoutEffect(() => {
    before.current = shown
  }, [shown])

  useEffect(() => {
    if (!isAwaited) return
    const end = () => setFetched(top.id)
    preload(top.name).then(end, end)
  }, [isAwaited, top])

  return (
    <>
      {shown.map((entry, place) => (
        <PageFrame
          key={entry.id}
          entry={entry}
          isOnTop={place === shown.length - 1}
          isFirst={!place}
          isLeaving={isLeaving}
          hasFailed={entry.id === fetched}
        />
      ))}
      {isLeaving && <span className={styles.awaited} style={getLastTapPosition()} role="status" aria-label="Carregando" />}
    </>
  )
}

type FrameProps = {
  entry: Entry
  isOnTop: boolean
  isFirst: boolean
  /** The customer has gone on, and only waits for the next page. */
  isLeaving: boolean
  /** Its code can't be had. */
  hasFailed: boolean
}

/** Whoever waits may think better of it; anything else that they tap would open a second page. */
function ignoreTapWhileLeaving(event: MouseEvent) {
  if (!(event.target as Element).closest('nav, [aria-label="Voltar"]')) cancelEvent(event)
}

/** Drawn anew only for what concerns it, such as the store's switches: a step leaves the pages below alone. */
const PageFrame = memo(({ entry, isOnTop, isFirst, isLeaving, hasFailed }: FrameProps) => {
  useNotifier(configurationChanges)
  const frame = useRef<HTMLElement>(null)
  const focused = useRef<Element | null>(null)
  const [title, setTitle] = useState(pages[entry.name].title)
  // after a reload the pages below are drawn only once someone returns to them
  const [wasOnTop, setWasOnTop] = useState(isOnTop)
  if (isOnTop && !wasOnTop) setWasOnTop(true)

  useLayoutEffect(() => {
    if (!isOnTop) return
    ignoreTapsBriefly()
    // a caret left on a covered page would be looked for among all that lies hidden there, with every frame
    const caret = getSelection()
    if (caret?.anchorNode?.parentElement?.closest('[inert]')) caret.removeAllRanges()
    const before = focused.current
    if (before instanceof HTMLElement && before.isConnected) before.focus({ preventScroll: true })
    else if (hasOpened && !frame.current?.contains(document.activeElement)) frame.current?.focus({ preventScroll: true })
    hasOpened = true
    const remember = () => {
      focused.current = document.activeElement
    }
    const element = frame.current
    element?.addEventListener('focusin', remember)
    return () => element?.removeEventListener('focusin', remember)
  }, [isOnTop])

  useLayoutEffect(() => {
    if (isOnTop) document.title = `${title} | Torvale`
  }, [isOnTop, title])

  const failure = (retry: () => unknown) => (
    <>
      <main>
        <WithoutNetwork message="Não foi possível abrir esta página" onRetry={retry} />
      </main>
      {isFirst ? (
        <Menu />
      ) : (
        <button type="button" className={styles.back} onClick={back}>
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
      onClickCapture={isLeaving ? ignoreTapWhileLeaving : undefined}
    >
      <PageId value={entry.id}>
        <SetTitle value={setTitle}>
          <ErrorBoundary fallback={failure}>
            {wasOnTop && <PageContent entry={entry} failure={hasFailed ? failure : undefined} />}
          </ErrorBoundary>
        </SetTitle>
      </PageId>
    </section>
  )
})

function PageContent({ entry, failure }: { entry: Entry; failure?: (retry: () => unknown) => ReactNode }) {
  const [, redraw] = useState(0)
  const Page = getLoadedPage(entry.name) as ComponentType<object> | undefined
  // its code may come long after its frame
  useLayoutEffect(() => {
    if (Page) ignoreTapsBriefly()
  }, [Page])
  if (Page) return <Page {...entry.params} {...entry.memoryOnly} />
  if (!failure) return <p className={styles.waiting} role="status" aria-label="Carregando" />
  return failure(() => preload(entry.name).then(() => redraw(count => count + 1), reloadApp))
}

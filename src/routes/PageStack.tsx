import { type ComponentType, createContext, useContext, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { useNotifier } from '#/core/ChangeNotifier'
import { ErrorBoundary } from './ErrorBoundary'
import styles from './PageStack.module.css'
import { pages } from './pages'
import { chunkOf, type Entry, preload, stack } from './stack'

const PageId = createContext('')

/** The id of the page around a component, for `closePage`. */
export const usePageId = () => useContext(PageId)

const SetTitle = createContext<(title: string) => void>(() => {})

/** Names the page around a component after what it shows, in place of its name in the table. */
export function usePageTitle(title: string | undefined) {
  const setTitle = useContext(SetTitle)
  useEffect(() => {
    if (title) setTitle(title)
  }, [title, setTitle])
}

/** Whether the app shows anything yet: its first page needs no focus, which would cost a layout of its own. */
let hasOpened = false

/** All pages lie here one over the other; those below keep their state and their place. */
export function PageStack() {
  const { entries, top } = useNotifier(stack)
  return entries.map(entry => <PageFrame key={entry.id} entry={entry} isOnTop={entry === top} isFirst={entry === entries[0]} />)
}

function PageFrame({ entry, isOnTop, isFirst }: { entry: Entry; isOnTop: boolean; isFirst: boolean }) {
  const frame = useRef<HTMLElement>(null)
  const focused = useRef<Element | null>(null)
  const [title, setTitle] = useState(pages[entry.name].title)
  // after a reload the pages below are drawn only once someone returns to them
  const [wasOnTop, setWasOnTop] = useState(isOnTop)
  if (isOnTop && !wasOnTop) setWasOnTop(true)

  useLayoutEffect(() => {
    if (!isOnTop) return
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
    >
      <PageId value={entry.id}>
        <SetTitle value={setTitle}>
          <ErrorBoundary fallback={retry => <Failure onRetry={retry} />}>
            {wasOnTop && <PageContent entry={entry} />}
          </ErrorBoundary>
        </SetTitle>
      </PageId>
    </section>
  )
}

function PageContent({ entry }: { entry: Entry }) {
  const [, redraw] = useState(0)
  const [hasFailed, setHasFailed] = useState(false)
  const Page = chunkOf(entry.name) as ComponentType<object> | undefined
  const isMissing = !Page && !hasFailed

  useEffect(() => {
    if (!isMissing) return
    preload(entry.name).then(
      () => redraw(count => count + 1),
      () => setHasFailed(true),
    )
  }, [isMissing, entry.name])

  if (Page) return <Page {...entry.params} {...entry.handed} />
  if (!hasFailed) return <p className={styles.waiting} role="status" aria-label="Carregando" />
  return <Failure onRetry={() => setHasFailed(false)} />
}

function Failure({ onRetry }: { onRetry: () => void }) {
  return (
    <div className={styles.failed}>
      <p>Não foi possível abrir esta página.</p>
      <button type="button" onClick={onRetry}>
        Tentar novamente
      </button>
    </div>
  )
}

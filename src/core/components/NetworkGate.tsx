import { type ReactNode, useState } from 'react'
import { LoadWidget } from './LoadWidget'
import styles from './NetworkGate.module.css'
import { WithoutNetwork } from './WithoutNetwork'

type Props = {
  /** True from the first drawing on: what is drawn while this and `hasFailed` are down counts as loaded. */
  isLoading: boolean
  hasFailed: boolean
  onRetry: () => unknown
  /** Of the loading view. */
  message?: string
  /** In place of the loading view, where the page's own outline serves better. */
  skeleton?: ReactNode
  /** What went wrong, when it is not the network. */
  failure?: string
  /** The guest's view: stands in place of everything else while it is given. */
  guest?: ReactNode
  children: ReactNode
}

/**
 * What a page shows while it loads, without network, to a guest, and at last: its content.
 * Content that was there once stays while it is refreshed, and when that fails a retry is offered below it.
 */
export function NetworkGate(props: Props) {
  const { isLoading, hasFailed, onRetry, message = 'Verificando internet...', skeleton, failure, guest, children } = props
  const [hasContent, setContent] = useState(false)
  const isReady = !isLoading && !hasFailed && !guest
  if (isReady && !hasContent) setContent(true)
  if (guest && hasContent) setContent(false)

  if (guest) return guest
  if (isReady || hasContent) {
    return (
      <>
        {children}
        {hasFailed && (
          <div role="alert" className={styles.notice}>
            {failure ?? 'Sem internet'}
            <button type="button" disabled={isLoading} onClick={() => void onRetry()}>
              Recarregar
            </button>
          </div>
        )}
      </>
    )
  }
  // stays through a retry, whose button shows that it is busy
  if (hasFailed) return <WithoutNetwork message={failure} onRetry={onRetry} />
  return (
    skeleton ?? (
      <div className={styles.middle}>
        <LoadWidget message={message} />
      </div>
    )
  )
}

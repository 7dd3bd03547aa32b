import type { ReactNode } from 'react'
import type { Loader } from '#/core/Loader'
import styles from './AsyncContent.module.css'
import { LoadWidget } from './LoadWidget'
import { WithoutNetwork } from './WithoutNetwork'

type Props<T> = {
  loader: Pick<Loader<T>, 'value' | 'isLoading' | 'failure'> & { load: () => unknown }
  /** Shown if loading fails although the phone is online. */
  failureText?: string
  /** Shows the service's own message if it refuses. Only for services that write their messages for customers. */
  showsRefusal?: boolean
  /** The text below the loading animation. */
  message?: string
  /** Replaces the loading animation. */
  skeleton?: ReactNode
  children: (value: T) => ReactNode
}

/**
 * Shows that a page is loading, then its content. If loading fails, shows the reason and a retry button.
 * Loaded content stays visible while it is refreshed. If the refresh fails, the retry button appears below it.
 */
export function AsyncContent<T>(props: Props<T>) {
  const {
    loader,
    failureText = 'Não foi possível carregar',
    showsRefusal,
    message = 'Verificando internet...',
    skeleton,
    children,
  } = props
  const { value, failure, isLoading, load } = loader
  const isOffline = failure?.reason === 'offline'
  const serviceMessage = showsRefusal && failure?.message
  const problem = isOffline ? undefined : serviceMessage || failureText // without a text, `WithoutNetwork` says "Sem internet"

  if (value !== undefined) {
    return (
      <>
        {children(value)}
        {failure && (
          <div role="alert" className={styles.notice}>
            {problem ?? 'Sem internet'}
            <button type="button" disabled={isLoading} onClick={() => void load()}>
              Recarregar
            </button>
          </div>
        )}
      </>
    )
  }
  // the failure stays visible during a retry, because the retry button shows that the page is loading
  if (failure) return <WithoutNetwork message={problem} onRetry={load} />
  return (
    skeleton ?? (
      <div className={styles.middle}>
        <LoadWidget message={message} />
      </div>
    )
  )
}

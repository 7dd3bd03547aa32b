import type { ReactNode } from 'react'
import type { Loader } from '#/core/Loader'
import styles from './AsyncContent.module.css'
import { LoadWidget } from './LoadWidget'
import { WithoutNetwork } from './WithoutNetwork'

type Props<T> = {
  /** A `Loader`, or whoever says the same of itself. */
  loader: Pick<Loader<T>, 'value' | 'isLoading' | 'failure'> & { load: () => unknown }
  /** What it says when the service fails. */
  failureText?: string
  /** A refusal is told in the service's own words: only where they are written for customers. */
  showsRefusal?: boolean
  /** Of the loading view. */
  message?: string
  /** In place of the loading view, where the page's own outline serves better. */
  skeleton?: ReactNode
  children: (value: T) => ReactNode
}

/**
 * What a page shows while it loads, after a failure, and at last: its content.
 * What is there stays while it is refreshed, and when that fails a retry is offered below it.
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
  const trouble = failure?.reason === 'offline' ? undefined : (showsRefusal && failure?.message) || failureText

  if (value !== undefined) {
    return (
      <>
        {children(value)}
        {failure && (
          <div role="alert" className={styles.notice}>
            {trouble ?? 'Sem internet'}
            <button type="button" disabled={isLoading} onClick={() => void load()}>
              Recarregar
            </button>
          </div>
        )}
      </>
    )
  }
  // stays through a retry, whose button shows that it is busy
  if (failure) return <WithoutNetwork message={trouble} onRetry={load} />
  return (
    skeleton ?? (
      <div className={styles.middle}>
        <LoadWidget message={message} />
      </div>
    )
  )
}

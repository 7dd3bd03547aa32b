import { useEffect, useRef } from 'react'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import styles from './LoadingMore.module.css'

type Props = {
  isLoading: boolean
  hasFailed: boolean
  onLoadMore?: () => unknown
}

/** Stands after a list that has more pages. Loads the next page when the customer comes within two screens of the list's end. */
export function LoadingMore({ isLoading, hasFailed, onLoadMore }: Props) {
  const foot = useRef<HTMLDivElement>(null)

  useEffect(() => {
    // after a failure, only the retry button loads more
    if (hasFailed || !onLoadMore) return
    const loadIfNear = (entries: IntersectionObserverEntry[]) => {
      const isNear = entries.at(-1)!.isIntersecting
      if (isNear) onLoadMore()
    }
    const page = foot.current!.closest('[data-page]')
    const observer = new IntersectionObserver(loadIfNear, { root: page, rootMargin: '0px 0px 200%' })
    observer.observe(foot.current!)
    return () => observer.disconnect()
  }, [hasFailed, onLoadMore])

  return (
    <div ref={foot} className={styles.foot}>
      {isLoading && <span role="status" aria-label="Carregando mais produtos" className={styles.ring} />}
      {hasFailed && (
        <>
          <p role="alert">Não foi possível carregar mais produtos</p>
          <ButtonOutilneWidget onClick={onLoadMore}>Tentar novamente</ButtonOutilneWidget>
        </>
      )}
    </div>
  )
}

/*
 * Decides between a retry notice, a spinner and a numbered list, whose entries start a search for
 * their text when clicked.
 */
import { LoadWidget } from '#/core/components/LoadWidget'
import { WithoutNetwork } from '#/core/components/WithoutNetwork'
import type { SearchController } from '#/search/controllers/SearchController'
import styles from './SearchSuggestions.module.css'

/** Lists frequent searches: those that begin with the typed text or, if there are none, the most popular ones. */
export function SearchSuggestions({ controller }: { controller: SearchController }) {
  const { suggestions, popularSearches, loadingPopular, popularFailure } = controller
  // Failure and loading count only while this is empty, so texts already at hand stay visible
  // during a new request.
  const texts = suggestions.length ? suggestions : popularSearches
  // Comes before the loading check because a retry keeps the old failure until its answer arrives,
  // so the notice stays meanwhile.
  if (!texts.length && popularFailure) {
    const message = popularFailure.reason === 'offline' ? undefined : 'Não foi possível carregar'
    return <WithoutNetwork message={message} onRetry={controller.fetchPopularSearches} />
  }
  if (!texts.length && loadingPopular) {
    return (
      <div className={styles.loading}>
        <LoadWidget />
      </div>
    )
  }
  return (
    <ol className={styles.list}>
      {texts.map((text, index) => (
        <li key={text}>
          <button type="button" onClick={() => controller.callShowResults(text)}>
            <span className={styles.number}>{index + 1}</span>
            {text}
          </button>
        </li>
      ))}
    </ol>
  )
}

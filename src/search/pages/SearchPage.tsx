/*
 * Shows either the results of a search or the suggestions for the next one, as `showResults` of
 * the controller decides. The controller is shared by the search bar, both views and the filter
 * panel. Results stay mounted but `inert` behind the suggestions, so returning to them needs no
 * new rendering.
 */
import { useEffect, useRef } from 'react'
import { useController } from '#/core/ChangeNotifier'
import { Menu } from '#/routes/Menu'
import type { Pages } from '#/routes/pages'
import { useBackHandler } from '#/routes/useBackHandler'
import { CustomFilterOptions } from '#/search/components/CustomFilterOptions'
import { SearchBar } from '#/search/components/SearchBar'
import { SearchResults } from '#/search/components/SearchResults'
import { SearchSuggestions } from '#/search/components/SearchSuggestions'
import { SearchController } from '#/search/controllers/SearchController'
import styles from './SearchPage.module.css'

/** Finds products by a text, by a brand, or by a hot site: a selection that the store has made. */
export function SearchPage(params: Pages['SearchPage']) {
  const field = useRef<HTMLInputElement>(null)
  const content = useRef<HTMLElement>(null)
  // The callback reads `field.current` only when it is called. During the first render the ref is
  // still null, so passing the element itself wouldn't work.
  const controller = useController(() => new SearchController(params, () => field.current?.focus()))
  const { query, showResults, showFilterWidget } = controller

  // The handler is passed without its controller, so it mustn't rely on being called as a method.
  useBackHandler(controller.returnToResults)

  // take the focus from the search field, because that closes the keyboard
  useEffect(() => {
    // `main` can take the focus because of its `tabIndex` of -1. Without `preventScroll`, the
    // browser could scroll to its top and the customer would lose their place.
    if (showResults) content.current?.focus({ preventScroll: true })
  }, [showResults])

  return (
    <>
      <SearchBar controller={controller} field={field} />
      <main data-is-wide ref={content} tabIndex={-1} className={styles.content}>
        {query && (
          <div className={styles.results} inert={!showResults}>
            <SearchResults controller={controller} />
          </div>
        )}
        {!showResults && (
          <div className={styles.suggestions}>
            <SearchSuggestions controller={controller} />
          </div>
        )}
      </main>
      <Menu />
      {showResults && showFilterWidget && (
        <CustomFilterOptions
          filterResults={controller.filterResults}
          filterSelected={controller.filterSelected}
          isLoading={controller.isLoading}
          onChangeFilter={controller.changeFilter}
          onClearFilter={controller.clearFilterAndLoad}
          onClose={() => controller.updateShowFilterWidget(false)}
        />
      )}
    </>
  )
}

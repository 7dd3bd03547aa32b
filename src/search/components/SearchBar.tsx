/*
 * Draws the search page's top bar from the state of the `SearchController` and passes what the
 * customer does back to it. Typing loads suggestions, and submitting the form shows the results.
 * Focusing the field brings up the suggestions only while no results are shown; over results, it
 * takes a click. The bar keeps no state of its own, not even the text of the field.
 */
import { ArrowLeft, Search, X } from 'lucide-react'
import { type RefObject, useLayoutEffect } from 'react'
import { IconButton } from '#/core/components/IconButton'
import { StoreMark } from '#/core/components/icons/StoreMark'
import { FilterButton } from '#/products/components/grid/FilterButton'
import { goBack } from '#/routes/stack'
import type { SearchController } from '#/search/controllers/SearchController'
import styles from './SearchBar.module.css'

type Props = {
  controller: SearchController
  /**
   * The component around the bar owns this ref. It's null while a hot site shows the logo, because
   * there is no field then.
   */
  field: RefObject<HTMLInputElement | null>
}

/**
 * The top bar of the search page. For a hot site (a selection of products that the store has made), it shows the store's logo
 * instead of the search field.
 */
export function SearchBar({ controller, field }: Props) {
  const { params, text, showResults, hasProducts, filterApplied, isLoading } = controller
  const { brand, hotSite } = params
  // The button also stays when a filter has left no products, because the customer needs it to
  // change that filter.
  const canFilter = showResults && (hasProducts || filterApplied)

  useLayoutEffect(() => {
    const hasSearch = !!brand || !!params.text
    // A page opened without a text or a brand is ready for typing at once. With a search, the
    // focus stays away from the field. `params` is a dependency, so a new object runs this check
    // again.
    if (!hasSearch) field.current?.focus()
  }, [brand, params, field])

  return (
    <header className={styles.bar}>
      <IconButton label="Voltar" onClick={goBack}>
        <ArrowLeft size={24} />
      </IconButton>
      {hotSite ? (
        <p className={styles.logo}>
          <StoreMark size={28} />
          Torvale
        </p>
      ) : (
        <form
          className={styles.box}
          data-brand={!!brand}
          onSubmit={event => {
            // Otherwise the browser would submit the form itself and load the page again.
            event.preventDefault()
            controller.callShowResults()
          }}
        >
          <Search size={16} aria-hidden />
          <input
            ref={field}
            type="search"
            enterKeyHint="search"
            aria-label="Buscar"
            placeholder="Buscar..."
            autoComplete="off"
            autoCapitalize="none"
            spellCheck="false"
            value={text}
            onChange={event => controller.setTextAndLoadSuggestions(event.target.value)}
            // A screen reader moves the focus into the field when it reads on. So the focus alone doesn't replace results.
            onFocus={() => !controller.showResults && controller.showSuggestions()}
            onClick={() => controller.showResults && controller.showSuggestions()}
          />
        </form>
      )}
      {canFilter && (
        <FilterButton
          label="Filtrar e ordenar"
          isFiltered={filterApplied}
          disabled={isLoading}
          onClick={() => controller.updateShowFilterWidget(true)}
        />
      )}
      <IconButton label={controller.canClearSearch ? 'Limpar busca' : 'Fechar busca'} onClick={controller.clearSearchOrClosePage}>
        <X size={24} />
      </IconButton>
    </header>
  )
}

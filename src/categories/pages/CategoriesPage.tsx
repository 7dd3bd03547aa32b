/*
 * Shows the product categories as a list of cards, with a button that opens the search. The page
 * creates one controller that loads the categories, and AsyncContent draws the skeleton, the
 * failure text or the list from it. The controller can hold the list of an earlier visit from the
 * start.
 */
import { Search } from 'lucide-react'
import { useEffect } from 'react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { IconButton } from '#/core/components/IconButton'
import { SkeletonCategories } from '#/core/components/SkeletonCategories'
import { fetchCategories } from '#/products/repository/categories'
import { usePageId } from '#/routes/PageStack'
import { goBack, preloadPagesWhenIdle, push, stack } from '#/routes/stack'
import { CatalogueLayout } from '../components/CatalogueLayout'
import { CategoryItemCard } from '../components/CategoryItemCard'
import { CatalogueListController } from '../controllers/CatalogueListController'

export function CategoriesPage() {
  const controller = useController(() => new CatalogueListController(undefined, fetchCategories))
  // The bottom page of the stack has nothing to go back to, so it passes null instead of a back
  // handler.
  const isFirstPage = usePageId() === stack.entries[0]?.id

  // Runs once after the first render, because the dependency list is empty.
  useEffect(() => preloadPagesWhenIdle('SubCategoriePage'), [])

  return (
    <CatalogueLayout
      title="Categorias"
      onBack={isFirstPage ? null : goBack}
      actions={
        <IconButton label="Buscar" onClick={() => push('SearchPage')}>
          <Search size={22} />
        </IconButton>
      }
    >
      <AsyncContent loader={controller} failureText="Falha ao acessar categorias" skeleton={<SkeletonCategories />}>
        {categories => (
          <ul>
            {categories.map(category => (
              <li key={category.idCategory}>
                <CategoryItemCard category={category} />
              </li>
            ))}
          </ul>
        )}
      </AsyncContent>
    </CatalogueLayout>
  )
}

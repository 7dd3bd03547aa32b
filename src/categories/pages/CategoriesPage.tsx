import { Search } from 'lucide-react'
import { useEffect } from 'react'
import { useController } from '#/core/ChangeNotifier'
import { IconButton } from '#/core/components/IconButton'
import { NetworkGate } from '#/core/components/NetworkGate'
import { SkeletonCategories } from '#/core/components/SkeletonCategories'
import * as ProductRepository from '#/products/repository/ProductRepository'
import { usePageId } from '#/routes/PageStack'
import { back, preloadWhenIdle, push, stack } from '#/routes/stack'
import { CatalogueFrame } from '../components/CatalogueFrame'
import { CategoryItemCard } from '../components/CategoryItemCard'
import { CatalogueListController } from '../controllers/CatalogueListController'

export function CategoriesPage() {
  const controller = useController(() => new CatalogueListController(undefined, 'categorias', ProductRepository.fetchCategories))
  const { entries, isLoading, failure, load } = controller
  const isFirstPage = usePageId() === stack.entries[0]?.id

  useEffect(() => preloadWhenIdle('SubCategoriePage'), [])

  return (
    <CatalogueFrame
      title="Categorias"
      onBack={isFirstPage ? null : back}
      actions={
        <IconButton label="Buscar" onClick={() => push('SearchPage')}>
          <Search size={22} />
        </IconButton>
      }
    >
      <NetworkGate
        isLoading={isLoading && !entries.length}
        hasFailed={!!failure}
        failure={failure}
        onRetry={load}
        skeleton={<SkeletonCategories />}
      >
        <ul>
          {entries.map(category => (
            <li key={category.idCategory}>
              <CategoryItemCard category={category} />
            </li>
          ))}
        </ul>
      </NetworkGate>
    </CatalogueFrame>
  )
}

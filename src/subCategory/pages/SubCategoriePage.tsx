/*
 * Shows the sub-categories of one category as cards. The controller fetches them, and
 * `AsyncContent` turns its state into placeholders, a failure text with the category's title, or
 * the list. While the customer looks at the cards, the page with a sub-category's products is
 * preloaded.
 */
import { useEffect } from 'react'
import { CatalogueLayout } from '#/categories/components/CatalogueLayout'
import { CatalogueListController } from '#/categories/controllers/CatalogueListController'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { Skeleton } from '#/core/components/Skeleton'
import { fetchSubCategories } from '#/products/repository/categories'
import type { Pages } from '#/routes/pages'
import { preloadPagesWhenIdle } from '#/routes/stack'
import { ShareBar } from '../components/ShareBar'
import { SubCategoryItemCard } from '../components/SubCategoryItemCard'
import styles from './SubCategoriePage.module.css'

export function SubCategoriePage(params: Pages['SubCategoriePage']) {
  const { categoryId, title } = params
  const controller = useController(() => new CatalogueListController(categoryId, () => fetchSubCategories(categoryId)))

  // The empty dependency list asks for the preload once, after the first render, and not again
  // whenever the controller changes.
  useEffect(() => preloadPagesWhenIdle('SubCategorieProductsPage'), [])

  // The share bar shows while the list is loading and once there is a value. It is left out only
  // if loading failed with nothing to show.
  return (
    <CatalogueLayout title={title}>
      {(controller.value || !controller.failure) && <ShareBar page="SubCategoriePage" params={params} />}
      <AsyncContent
        loader={controller}
        failureText={`Falha ao acessar ${title}`}
        skeleton={
          <div className={styles.cards}>
            {[1, 2, 3, 4, 5, 6].map(card => (
              <Skeleton key={card} height={210} />
            ))}
          </div>
        }
      >
        {subCategories => (
          <ul className={styles.cards}>
            {subCategories.map(subCategory => (
              <li key={subCategory.subCategoyId}>
                <SubCategoryItemCard subCategory={subCategory} />
              </li>
            ))}
          </ul>
        )}
      </AsyncContent>
    </CatalogueLayout>
  )
}

/*
 * Shows a sub-category as a button with its picture and name, and opens its products at a tap.
 */
import { ProductImage } from '#/core/components/ProductImage'
import { Environment } from '#/core/settings'
import type { SubCategoryModel } from '#/products/models/SubCategoryModel'
import { push } from '#/routes/stack'
import { fetchFirstPage } from '../controllers/SubCategoryProductsController'
import styles from './SubCategoryItemCard.module.css'

export function SubCategoryItemCard({ subCategory }: { subCategory: SubCategoryModel }) {
  // Renames the fields of the model to the names that the params of the page use.
  const { categoryId, subCategoyId: subCategoryId, subCategoryName: title, subCategoryImage, urlSubCategory: slug } = subCategory
  // The request starts at the tap and not at the render, so a list of cards sends none by itself.
  // It is passed on without waiting for its answer.
  const fetchAndOpenProducts = () =>
    push('SubCategorieProductsPage', {
      categoryId,
      subCategoryId,
      title,
      slug,
      firstPage: fetchFirstPage(categoryId, subCategoryId), // the products load while the page opens
    })
  return (
    <button type="button" className={styles.card} onClick={fetchAndOpenProducts}>
      <span className={styles.picture}>
        <ProductImage src={subCategoryImage && `${Environment.imageHost}/256/${subCategoryImage}`} alt="" ratio={1.1} />
      </span>
      <span className={styles.name}>{title}</span>
    </button>
  )
}

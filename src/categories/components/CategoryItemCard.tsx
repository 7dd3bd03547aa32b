/*
 * Draws a category as a row that opens the page of its sub-categories when tapped, and passes on
 * the name as title, so that page needn't look it up.
 */
import { ChevronRight } from 'lucide-react'
import type { CategoryModel } from '#/products/models/CategoryModel'
import { push } from '#/routes/stack'
import styles from './CategoryItemCard.module.css'

export function CategoryItemCard({ category: { idCategory, name, slug } }: { category: CategoryModel }) {
  return (
    <button
      type="button"
      className={styles.row}
      onClick={() => push('SubCategoriePage', { categoryId: idCategory, title: name, slug })}
    >
      <span>{name}</span>
      <ChevronRight size={18} aria-hidden />
    </button>
  )
}

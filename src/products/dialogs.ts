/*
 * Merges the dialog tables of the assessment and product pages; if both had the same name, the
 * product page's entry would win.
 */
import type { DialogTable } from '#/routes/dialogs'
import { type AssessmentsDialogs, assessmentsDialogs } from './pages/assessments/table'
import { type ProductDialogs, productDialogs } from './pages/product/table'

export type AllProductDialogs = AssessmentsDialogs & ProductDialogs

export const allProductDialogs: DialogTable<AllProductDialogs> = {
  ...assessmentsDialogs,
  ...productDialogs,
}

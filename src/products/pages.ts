/*
 * Joins the page tables of the product areas into one table and one type.
 */
import type { PageTable } from '#/routes/table'
import { type AffiliatesPages, affiliatesPages } from './pages/affiliates/table'
import { type AssessmentsPages, assessmentsPages } from './pages/assessments/table'
import { type BusinessPages, businessPages } from './pages/business/table'
import { type FavoritesPages, favoritesPages } from './pages/favorites/table'
import { type GuaranteesPages, guaranteesPages } from './pages/guarantees/table'
import { type HotSitePages, hotSitePages } from './pages/hotSite/table'
import { type ProductPages, productPages } from './pages/product/table'

export type AllProductPages = AffiliatesPages &
  AssessmentsPages &
  BusinessPages &
  FavoritesPages &
  GuaranteesPages &
  HotSitePages &
  ProductPages

/**
 * With spreads, a later table silently replaces an earlier entry of the same name, so page names
 * must be unique across these areas. A new area has to be added here and to the type above.
 */
export const allProductPages: PageTable<AllProductPages> = {
  ...affiliatesPages,
  ...assessmentsPages,
  ...businessPages,
  ...favoritesPages,
  ...guaranteesPages,
  ...hotSitePages,
  ...productPages,
}

/*
 * Merges the modules' page tables into one object, and their types into one type. By a page's
 * name, `findPageForLink` and `buildPageAddress` find its address patterns here, and the compiler
 * finds its parameters. A new table must be added to both.
 */
import { type CategoriesPages, categoriesPages } from '#/categories/pages/table'
import { type AllCheckoutPages, allCheckoutPages } from '#/checkout/pages'
import { type ContactUsPages, contactUsPages } from '#/contactUs/pages/table'
import { type FeedbackAppPages, feedbackAppPages } from '#/feedbackApp/pages/table'
import { type HomePages, homePages } from '#/home/pages/table'
import { type LivePages, livePages } from '#/live/pages/table'
import { type OutletPages, outletPages } from '#/outlet/pages/table'
import { type PrizeDrawPages, prizeDrawPages } from '#/prizeDraw/pages/table'
import { type AllProductPages, allProductPages } from '#/products/pages'
import { type SellerPages, sellerPages } from '#/search/pages/seller/table'
import { type SearchPages, searchPages } from '#/search/pages/table'
import { type StoresPages, storesPages } from '#/stores/pages/table'
import { type SubCategoryPages, subCategoryPages } from '#/subCategory/pages/table'
import { type AllUserPages, allUserPages } from '#/user/pages'
import type { PageTable } from './table'

/**
 * An intersection, because `keyof` a union would give only the names that all tables share.
 */
export type Pages = HomePages &
  CategoriesPages &
  SubCategoryPages &
  SearchPages &
  SellerPages &
  AllProductPages &
  OutletPages &
  PrizeDrawPages &
  LivePages &
  AllCheckoutPages &
  AllUserPages &
  FeedbackAppPages &
  ContactUsPages &
  StoresPages
/**
 * A name must be unique across the modules: in `pages`, a later table's entry replaces an earlier
 * one of the same name.
 */
export type PageName = keyof Pages

/** All pages of the app. Each module lists its own in its `table.ts` files. */
export const pages: PageTable<Pages> = {
  ...homePages,
  ...categoriesPages,
  ...subCategoryPages,
  ...searchPages,
  ...sellerPages,
  ...allProductPages,
  ...outletPages,
  ...prizeDrawPages,
  ...livePages,
  ...allCheckoutPages,
  ...allUserPages,
  ...feedbackAppPages,
  ...contactUsPages,
  ...storesPages,
}

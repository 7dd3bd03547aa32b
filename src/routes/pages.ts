import { type CheckoutPages, checkoutPages } from '#/checkout/pages'
import { type HomePages, homePages } from '#/home/pages'
import { type ProductPages, productPages } from '#/products/pages'
import { type SearchPages, searchPages } from '#/search/pages'
import { type UserPages, userPages } from '#/user/pages'
import type { PageTable } from './table'

export type Pages = HomePages & ProductPages & SearchPages & CheckoutPages & UserPages
export type PageName = keyof Pages

export const pages: PageTable<Pages> = { ...homePages, ...productPages, ...searchPages, ...checkoutPages, ...userPages }

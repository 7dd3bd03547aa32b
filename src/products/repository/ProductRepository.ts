// Bundles the requests about products, except those for campaign pages (`hotSites.ts`) and extended warranties (`guarantees.ts`).
// Import this file with `import * as ProductRepository`.

export * from './businessKits'
export * from './cartRecommendations'
export * from './categories'
export * from './financing'
export * from './freight'
export * from './listings'
export * from './productDetail'
export * from './productViews'
export * from './ratings'

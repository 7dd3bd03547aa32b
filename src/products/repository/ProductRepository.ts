// Bundles most requests about products. Import them with `import * as ProductRepository`.

export * from './businessKits'
export * from './cartRecommendations'
export * from './categories'
export * from './financing'
export * from './freight'
export * from './listings'
export * from './productDetail'
export * from './productViews'
export * from './ratings'

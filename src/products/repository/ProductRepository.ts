// Bundles the requests about products, which have one file for each feature. Use them like this:
// `import * as ProductRepository from '#/products/repository/ProductRepository'`

export * from './businessKits'
export * from './cartRecommendations'
export * from './categories'
export * from './financing'
export * from './freight'
export * from './listings'
export * from './productDetail'
export * from './productViews'
export * from './ratings'

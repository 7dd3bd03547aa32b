// The catalogue and product services, one file for each feature: `import * as ProductRepository from '#/products/repository/ProductRepository'`.

export * from './businessKits'
export * from './cartRecommendations'
export * from './categories'
export * from './financing'
export * from './freight'
export * from './listings'
export * from './productDetail'
export * from './productViews'
export * from './ratings'

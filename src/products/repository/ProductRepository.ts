// The catalogue and product services, one file for each feature: `import * as ProductRepository from '#/products/repository/ProductRepository'`.
export {}

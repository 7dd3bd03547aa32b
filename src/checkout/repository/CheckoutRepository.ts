// The cart and order services, one file for each feature: `import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'`.
export * from './affiliates'
export * from './cart'
export * from './discounts'
export * from './invoice'
export * from './order'
export * from './payment'
export * from './resume'
export * from './savedCart'

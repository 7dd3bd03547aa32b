// The cart and order services, one file for each feature: `import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'`.
export * from './affiliates'
export * from './cart'
export * from './discountService'
export * from './invoice'
export * from './orderService'
export * from './paymentService'
export * from './resumeService'
export * from './savedCartService'

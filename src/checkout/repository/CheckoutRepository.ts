// Requests for the cart and the order. Import them as `import * as CheckoutRepository`.
export * from './affiliates'
export * from './cart'
export * from './discountService'
export * from './invoice'
export * from './orderService'
export * from './paymentService'
export * from './resumeService'
export * from './savedCartService'

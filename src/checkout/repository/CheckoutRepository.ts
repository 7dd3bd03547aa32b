// The cart and order services, one file for each feature: `import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'`.
export {}

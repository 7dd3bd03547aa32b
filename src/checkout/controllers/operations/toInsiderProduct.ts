import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'

/** Returns the fields of a product that `InsiderEvents` sends to the customer-engagement service. */
export const toInsiderProduct = ({ productId, title: name, image, value: price }: ItensProductResumeOrderModel) => ({
  id: String(productId),
  name,
  image,
  price,
})

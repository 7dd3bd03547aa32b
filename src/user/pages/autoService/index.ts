// These pages load together as one file. `InformativePage` isn't part of it, because it needs a large library that cleans HTML.
export { NeedHelpPage } from './NeedHelpPage'
export { PaymentChargebackPage } from './PaymentChargebackPage'
export { ProductsDeliveryPage } from './ProductsDeliveryPage'
export { ProductsReturnPage } from './ProductsReturnPage'
export { ReceiptPage } from './ReceiptPage'
export { SelectDeliveryPage } from './SelectDeliveryPage'
export {
  // These three pages look the same and take turns: each level of options opens the next of them.
  ServiceOptionsPage as PackagingConditionPage,
  ServiceOptionsPage as SelfServiceRatingChildPage,
  ServiceOptionsPage as SelfServiceSortPage,
} from './ServiceOptionsPage'
export { TechnicalAssistanceProductPage } from './TechnicalAssistanceProductPage'
export { TrackingDeliveryPage } from './TrackingDeliveryPage'

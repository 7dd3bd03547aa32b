// The cart and the pages that only it leads to come in one file.
export { CartPage } from './CartPage'
export { ExtendedWarrantyPage } from './ExtendedWarrantyPage'
export { SimulateShippingPage } from './SimulateShippingPage'

// The build puts these pages into one file, because the other two open only from the cart.
export { CartPage } from './CartPage'
export { ExtendedWarrantyPage } from './ExtendedWarrantyPage'
export { SimulateShippingPage } from './SimulateShippingPage'

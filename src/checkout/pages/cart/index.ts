// The build puts these pages into one file, because the warranty and the freight page open only from the cart page.
export { CartPage } from './CartPage'
export { ExtendedWarrantyPage } from './ExtendedWarrantyPage'
export { SimulateShippingPage } from './SimulateShippingPage'

// The build puts the pages of the payment step into one file.
export { CouponPage } from './CouponPage'
export { Paymentpage } from './Paymentpage'
export { SelectInstallmentsCvvPage } from './SelectInstallmentsCvvPage'
export { SelectInstallmentsPage } from './SelectInstallmentsPage'

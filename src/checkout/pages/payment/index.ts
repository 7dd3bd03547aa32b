// The build puts the pages of the payment step into one file, so that the later pages open without another request.
export { CouponPage } from './CouponPage'
export { Paymentpage } from './Paymentpage'
export { SelectInstallmentsCvvPage } from './SelectInstallmentsCvvPage'
export { SelectInstallmentsPage } from './SelectInstallmentsPage'

// The pages of the payment step come in one file.
export { CouponPage } from './CouponPage'
export { Paymentpage } from './Paymentpage'
export { SelectInstallmentsCvvPage } from './SelectInstallmentsCvvPage'
export { SelectInstallmentsPage } from './SelectInstallmentsPage'

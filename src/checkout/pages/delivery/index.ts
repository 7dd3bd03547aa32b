// Both pages of the delivery step come in one file.
export { OrderSelectDeliveryPage } from './OrderSelectDeliveryPage'
export { SelectWithdrawStorPage } from './SelectWithdrawStorPage'

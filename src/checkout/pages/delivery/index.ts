// The build puts both pages of the delivery step into one file.
export { OrderSelectDeliveryPage } from './OrderSelectDeliveryPage'
export { SelectWithdrawStorPage } from './SelectWithdrawStorPage'

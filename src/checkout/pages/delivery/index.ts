// The build puts both pages of the delivery step into one file, so that the second page opens without another request.
export { OrderSelectDeliveryPage } from './OrderSelectDeliveryPage'
export { SelectWithdrawStorPage } from './SelectWithdrawStorPage'

// Both pages are loaded through this module, so the build puts them into one file. The second page then opens without a request.
export { OrderSelectDeliveryPage } from './OrderSelectDeliveryPage'
export { SelectWithdrawStorPage } from './SelectWithdrawStorPage'

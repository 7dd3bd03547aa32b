import { scope } from '#/appConfig/scope'
import type { UserModel } from '#/core/models/UserModel'
import { createContactOracle } from '#/user/repository/serviceDesk'

/** Returns the customer's id at the service desk. If they have none, creates a contact there. Returns 0 if that fails. */
export async function findOrCreateDeskContact(customer: UserModel) {
  if (customer.oracleContactId) return getContactId(customer)
  const { userController } = scope
  // the answer may get lost, so look for the new contact in the customer's record
  await createContactOracle(customer.idClient)
  await userController.updateUser(customer.idClient)
  const { user } = userController
  const isSameCustomer = user?.idClient === customer.idClient
  return isSameCustomer ? getContactId(user) : 0
}

const getContactId = ({ oracleContactId }: UserModel) => Number(oracleContactId) || 0

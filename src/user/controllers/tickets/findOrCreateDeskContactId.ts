import { scope } from '#/appConfig/scope'
import type { UserModel } from '#/core/models/UserModel'
import { createContactOracle as createDeskContact } from '#/user/repository/serviceDesk'

export async function findOrCreateDeskContactId(customer: UserModel) {
  if (customer.oracleContactId) return readContactId(customer)
  const { userController } = scope
  // ignore the answer, which may get lost: the reloaded record contains the new `oracleContactId`
  await createDeskContact(customer.idClient)
  await userController.updateUser(customer.idClient)
  const { user } = userController
  const isSameCustomer = user?.idClient === customer.idClient
  // 0 means that the app doesn't know under which id the service desk keeps this customer
  return isSameCustomer ? readContactId(user) : 0
}

const readContactId = ({ oracleContactId }: UserModel) => Number(oracleContactId) || 0

import { scope } from '#/appConfig/scope'
import type { UserModel } from '#/core/models/UserModel'
import { createContactOracle } from '#/user/repository/serviceDesk'

/** A customer's code at the service desk, made there when it is missing; 0 when it can't be had. */
export async function findOrCreateDeskContact(customer: UserModel) {
  if (customer.oracleContactId) return Number(customer.oracleContactId) || 0
  const { userController } = scope
  // after a lost reply the customer's record tells
  await createContactOracle(customer.idClient)
  await userController.updateUser(customer.idClient)
  const { user } = userController
  return user?.idClient === customer.idClient ? Number(user.oracleContactId) || 0 : 0
}

import { scope } from '#/appConfig/scope'
import { createContactOracle } from '#/user/repository/serviceDesk'

/** The signed-in customer's code at the service desk, made there when it is missing; 0 when it can't be had. */
export async function deskContact() {
  const { userController } = scope
  const customer = userController.user
  if (!customer) return 0
  if (!customer.oracleContactId) {
    // after a lost reply the customer's record tells
    await createContactOracle(customer.idClient)
    await userController.updateUser(customer.idClient)
  }
  const { user } = userController
  return user?.idClient === customer.idClient ? Number(user.oracleContactId) || 0 : 0
}

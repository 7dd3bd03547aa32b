import { expect, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { dialogs } from '#/routes/dialogs'
import { UserController } from '#/user/controllers/UserController'
import { createProductPage } from './fetchProduct'
// fetched ahead: a busy machine would need longer for them than a test waits
import '#/core/components/WarningAlertDialog'
import '#/products/components/product/BottomAddedToCart'
import '#/products/components/product/CartNoticeDialog'
import '#/products/components/product/VoltageDialog'

/** A guest with an empty cart, who reads every notice. */
export function startVisit() {
  localStorage.clear()
  scope.userController = new UserController()
  scope.checkoutController = new CheckoutController()
  Data.genericConfig.habilitaEntregaZuno = true
  dialogs.list = []
  const notices: string[] = []
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((isError, text) => void notices.push(`${isError ? '✗' : '✓'} ${text}`))
  return notices
}

export function signIn(json: object) {
  scope.userController.user = UserModel.fromJson({ codCliente: 1001, tipoPessoa: 'F', ...json })
  return scope.userController.user
}

export async function loadProductPage(productId: number, params: { pplCode?: string; partner?: string } = {}) {
  const page = createProductPage({ productId, ...params })
  await vi.waitFor(() => expect(page.isLoading).toBe(false))
  return page
}

export const getCartQuantities = () =>
  scope.checkoutController.cartProducts.map(({ idProduct, quantity }) => [idProduct, quantity])

/** The one dialog or sheet that opens. */
export async function waitForDialog() {
  await vi.waitFor(() => expect(dialogs.list).toHaveLength(1))
  return dialogs.list[0]!
}

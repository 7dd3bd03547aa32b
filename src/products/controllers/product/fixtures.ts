import { expect, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { dialogs } from '#/routes/dialogs'
import { UserController } from '#/user/controllers/UserController'
import { createControllerAndLoadProduct } from './fetchProduct'
// Import the dialogs in advance: on a busy machine, loading them would take longer than a test waits.
import '#/core/components/WarningAlertDialog'
import '#/products/components/product/BottomAddedToCart'
import '#/products/components/product/CartNoticeDialog'
import '#/products/components/product/VoltageDialog'

/**
 * Resets the app: a guest with an empty cart. Returns a list that collects all notices, "✗ …" for errors and "✓ …" for others.
 */
export function resetAppAndCollectNotices() {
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
  const page = createControllerAndLoadProduct({ productId, ...params })
  await vi.waitFor(() => expect(page.isLoading).toBe(false))
  return page
}

export const getCartQuantities = () =>
  scope.checkoutController.cartProducts.map(({ idProduct, quantity }) => [idProduct, quantity])

/** Waits until exactly one dialog or sheet is open, and returns it. */
export async function waitForDialog() {
  await vi.waitFor(() => expect(dialogs.list).toHaveLength(1))
  return dialogs.list[0]!
}

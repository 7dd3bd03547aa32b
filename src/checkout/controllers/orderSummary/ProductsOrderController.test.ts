/*
 * Checks how the refused-order page words its message, when it lets the customer continue, and
 * when it returns to the cart. The table test only constructs the controller, which derives both
 * values from the numbers of changes. The last test runs a cart update on a real page stack, first
 * failing and then succeeding.
 */
import { expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { createCheckoutWithPayment, drill } from '#/checkout/controllers/fixtures'
import { ChangedProductsModel } from '#/checkout/models/orderSummary/ChangedProductsModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { push, replaceAll, stack } from '#/routes/stack'
import { sandbox } from '#sandbox/index'
import { ProductsOrderController } from './ProductsOrderController'

/**
 * Only the lengths of these lists matter here, so the rows are empty. Omitted counts are 0: `[0,
 * 1]` means one new price and nothing else.
 */
const changes = ([stock = 0, price = 0, exclusiveStock = 0, exclusivePeriod = 0]: number[]) => {
  const rows = (count: number) => Array.from({ length: count }, () => ({ item: {} }))
  return ChangedProductsModel.fromJson({
    estoqueValidacoes: rows(stock),
    precoValidacoes: rows(price),
    precoPorLinkValidacoes: { estoqueValidacoes: rows(exclusiveStock), periodoValidacoes: rows(exclusivePeriod) },
  })
}

// Both kinds of stock count together, so `[1, 0, 1]` gives two sold-out items and the plural
// "estes itens". The double space before "abaixo" is intended: the campaign text ends with one,
// and the sentence adds another.
test.each([
  [[1, 1, 0, 1], true, 'mudanças de valores, estoque nos produtos e finalização das campanhas abaixo.'],
  [[0, 1, 1], true, 'mudanças de valores e estoque nos produtos abaixo.'],
  [[1, 0, 0, 1], true, 'mudanças de estoque nos produtos e finalização das campanhas abaixo.'],
  [[0, 1, 0, 1], true, 'mudanças de valores e finalização das campanhas abaixo.'],
  [[1], false, ', infelizmente não possuimos mais este item em nosso estoque.'],
  [[1, 0, 1], false, ', infelizmente não possuimos mais estes itens em nosso estoque.'],
  [[0, 1], true, 'mudanças de valores no produto abaixo.'],
  [[0, 2], true, 'mudanças de valores nos produtos abaixo.'],
  [[0, 0, 0, 2], true, 'mudanças de campanhas nos produtos  abaixo.'],
  [[], false, ''],
])('the message if stock, price, exclusive stock and exclusive period have %j changes', (counts, canContinue, end) => {
  const controller = new ProductsOrderController('', changes(counts))
  expect(controller.canContinue).toBe(canContinue)
  expect(controller.message.endsWith(end)).toBe(true)
})

// The controller needs the id of the top page, because it goes back only while its own page is on
// top.
test('the customer gets back to the cart only after it has been updated', async () => {
  const notice = vi.spyOn(OurSnackbar, 'snackBarOf')
  scope.checkoutController = await createCheckoutWithPayment(drill)
  void replaceAll('CartPage')
  void push('ProductsOrderPage', { changes: changes([0, 1]) })
  const controller = new ProductsOrderController(stack.top!.id, changes([0, 1]))
  sandbox.drop('/carrinho')
  await controller.updateProductsCart()
  expect([stack.top!.name, notice.mock.calls.length, controller.isBusy]).toEqual(['ProductsOrderPage', 1, false])
  sandbox.heal()
  await controller.updateProductsCart()
  expect(stack.top!.name).toBe('CartPage')
})

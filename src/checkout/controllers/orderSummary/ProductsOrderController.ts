import { scope } from '#/appConfig/scope'
import type { ChangedProductModel, ChangedProductsModel } from '#/checkout/models/orderSummary/ChangedProductsModel'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { showError, showInfo } from '#/core/OurSnackbar'
import { stockAlert } from '#/core/repository/stockAlert'
import { popUntil, stack } from '#/routes/stack'
import { updateProductsCartFinishOrder } from '../operations/pastOrder'

/** The page after an order that was refused because prices or stock have changed. It lists the changes and updates the cart. */
export class ProductsOrderController extends ChangeNotifier {
  isBusy = false
  /** Begins with a comma, because the page writes the customer's first name before it. */
  readonly message: string
  /** True if prices or campaigns have changed: the customer can order at the new prices. False if only stock is missing. */
  readonly canContinue: boolean

  constructor(
    readonly page: string,
    changes: ChangedProductsModel,
  ) {
    super()
    this.canContinue = changes.price.length > 0 || changes.exclusivePeriod.length > 0
    this.message = this.canContinue ? describeNewPrices(changes) : describeSoldOutProducts(changes)
  }

  /** Adapts the cart to the shop's current stock and prices, and goes back to it. */
  updateProductsCart = () =>
    this.runWithFlag('isBusy', async () => {
      try {
        const havePricesChanged = this.canContinue
        await updateProductsCartFinishOrder(scope.checkoutController, havePricesChanged)
      } catch {
        return showError('Não foi possível atualizar o carrinho. Tente novamente')
      }
      const isPageOnTop = stack.top?.id === this.page
      if (isPageOnTop) popUntil('CartPage')
    })

  setStockAlert = ({ idSku }: ChangedProductModel) =>
    this.runWithFlag('isBusy', async () => {
      const showFailure = () => showError('Falha ao enviar. Tente novamente')
      if (idSku === null) return showFailure()
      const { email = '', firstName = '' } = scope.userController.user ?? {}
      const receivesOffers = true
      const isSaved = await stockAlert(email, idSku, firstName, receivesOffers).catch(() => false)
      if (!isSaved) return showFailure()
      showInfo('Assim que o produto estiver em nosso estoque, entraremos em contato com você.')
    })
}

const describeNewPrices = (changes: ChangedProductsModel) =>
  `, você esteve longe desta tela por muito tempo. Não se preocupe, você pode concluir sua compra, mas houve algumas mudanças de ${describeChanges(changes)} abaixo.`

function describeSoldOutProducts({ stock, exclusiveStock }: ChangedProductsModel) {
  const count = stock.length + exclusiveStock.length
  if (!count) return ''
  const products = count > 1 ? 'estes itens' : 'este item'
  return `, infelizmente não possuimos mais ${products} em nosso estoque.`
}

/** Returns for example "valores, estoque nos produtos e finalização das campanhas". A single change is "valores no produto". */
function describeChanges({ stock, price, exclusiveStock, exclusivePeriod }: ChangedProductsModel) {
  const changes: string[] = []
  if (price.length) changes.push('valores')
  if (stock.length || exclusiveStock.length) changes.push('estoque nos produtos')
  if (exclusivePeriod.length) changes.push('finalização das campanhas')
  if (changes.length > 1) return new Intl.ListFormat('pt-BR').format(changes)
  // Only prices or campaigns have changed: if only stock is missing, `describeSoldOutProducts` writes the message.
  const products = price.length + exclusivePeriod.length > 1 ? 'nos produtos' : 'no produto'
  return price.length ? `valores ${products}` : `campanhas ${products} `
}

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
  /**
   * True if prices or campaigns have changed: the customer can then order what is in stock at the new prices. False if only stock
   * is missing.
   */
  readonly canContinue: boolean

  constructor(
    readonly page: string,
    changes: ChangedProductsModel,
  ) {
    super()
    this.canContinue = changes.price.length > 0 || changes.exclusivePeriod.length > 0
    this.message = this.canContinue ? getNewPricesMessage(changes) : getSoldOutMessage(changes)
  }

  /** Adapts the cart to the shop's current stock and prices, and goes back to the cart's page. */
  updateProductsCart = () =>
    this.runWithFlag('isBusy', async () => {
      try {
        const havePricesChanged = this.canContinue // it is false if only stock is missing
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
      const { user } = scope.userController
      if (idSku === null || !user) return showFailure()
      const receivesOffers = true
      const isSaved = await stockAlert(user.email, idSku, user.firstName, receivesOffers).catch(() => false)
      if (!isSaved) return showFailure()
      showInfo('Assim que o produto estiver em nosso estoque, entraremos em contato com você.')
    })
}

const getNewPricesMessage = (changes: ChangedProductsModel) =>
  `, você esteve longe desta tela por muito tempo. Não se preocupe, você pode concluir sua compra, mas houve algumas mudanças de ${describeChanges(changes)} abaixo.`

function getSoldOutMessage({ stock, exclusiveStock }: ChangedProductsModel) {
  const count = stock.length + exclusiveStock.length
  if (!count) return '' // nothing has changed
  const products = count > 1 ? 'estes itens' : 'este item'
  return `, infelizmente não possuimos mais ${products} em nosso estoque.` // the page writes the customer's name before it
}

/** Returns for example "valores, estoque nos produtos e finalização das campanhas", or "valores no produto" for one new price. */
function describeChanges({ stock, price, exclusiveStock, exclusivePeriod }: ChangedProductsModel) {
  const changes: string[] = []
  if (price.length) changes.push('valores')
  if (stock.length || exclusiveStock.length) changes.push('estoque nos produtos')
  if (exclusivePeriod.length) changes.push('finalização das campanhas')
  if (changes.length > 1) return new Intl.ListFormat('pt-BR').format(changes)
  // Only prices or only campaigns have changed. If only stock is missing, `getSoldOutMessage` writes the text instead of this.
  const products = price.length + exclusivePeriod.length > 1 ? 'nos produtos' : 'no produto'
  return price.length ? `valores ${products}` : `campanhas ${products} ` // the store's own text ends with this space
}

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
  /** True if prices or campaigns have changed, so that the customer can order at new prices. False if only stock is missing. */
  readonly canContinue: boolean

  constructor(
    readonly page: string,
    changes: ChangedProductsModel,
  ) {
    super()
    this.canContinue = changes.withNewPrice.length > 0 || changes.withExpiredPrice.length > 0
    this.message = this.canContinue ? getNewPricesMessage(changes) : getSoldOutMessage(changes)
  }

  /** Adapts the cart to the shop's current stock and prices, and goes back to the cart's page. */
  updateProductsCart = () =>
    this.runWithFlag('isBusy', async () => {
      try {
        const acceptsNewPrices = this.canContinue // false if only stock is missing, because then there are no new prices
        await updateProductsCartFinishOrder(scope.checkoutController, acceptsNewPrices)
      } catch {
        return showError('Não foi possível atualizar o carrinho. Tente novamente')
      }
      const isPageOnTop = stack.top?.id === this.page
      if (isPageOnTop) popUntil('CartPage')
    })

  setStockAlert = ({ idSku }: ChangedProductModel) =>
    this.runWithFlag('isBusy', async () => {
      const isSaved = await requestStockAlert(idSku).catch(() => false)
      if (isSaved) showInfo('Assim que o produto estiver em nosso estoque, entraremos em contato com você.')
      else showError('Falha ao enviar. Tente novamente')
    })
}

async function requestStockAlert(productId: number | null) {
  const { user } = scope.userController
  if (productId === null || !user) return false
  const receivesOffers = true // this page has no switch for the store's offers, unlike the form on the product's page
  return stockAlert(user.email, productId, user.firstName, receivesOffers)
}

const getNewPricesMessage = (changes: ChangedProductsModel) =>
  `, você esteve longe desta tela por muito tempo. Não se preocupe, você pode concluir sua compra, mas houve algumas mudanças de ${describeProductChanges(changes)} abaixo.`

function getSoldOutMessage({ withLessStock, withLessExclusiveStock }: ChangedProductsModel) {
  const soldOutCount = withLessStock.length + withLessExclusiveStock.length
  if (!soldOutCount) return '' // nothing has changed
  const products = soldOutCount > 1 ? 'estes itens' : 'este item'
  return `, infelizmente não possuimos mais ${products} em nosso estoque.` // the page writes the customer's name before it
}

/** Returns for example "valores, estoque nos produtos e finalização das campanhas", or "valores no produto" for one new price. */
function describeProductChanges(changes: ChangedProductsModel) {
  const { withLessStock, withNewPrice, withLessExclusiveStock, withExpiredPrice } = changes
  const texts: string[] = []
  if (withNewPrice.length) texts.push('valores')
  if (withLessStock.length || withLessExclusiveStock.length) texts.push('estoque nos produtos')
  if (withExpiredPrice.length) texts.push('finalização das campanhas')
  const hasOnlyOneKind = texts.length === 1
  return hasOnlyOneKind ? describeOnlyKind(changes) : new Intl.ListFormat('pt-BR').format(texts)
}

/** Call this if only prices have changed, or only campaigns (`withExpiredPrice`). */
function describeOnlyKind({ withNewPrice, withExpiredPrice }: ChangedProductsModel) {
  const changedProducts = withNewPrice.length ? withNewPrice : withExpiredPrice
  const products = changedProducts.length > 1 ? 'nos produtos' : 'no produto'
  return withNewPrice.length ? `valores ${products}` : `campanhas ${products} ` // the store's own text ends with this space
}

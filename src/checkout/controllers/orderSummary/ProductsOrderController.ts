import { scope } from '#/appConfig/scope'
import type { ChangedProductModel, ChangedProductsModel } from '#/checkout/models/orderSummary/ChangedProductsModel'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { OurSnackbar } from '#/core/OurSnackbar'
import { stockAlert } from '#/core/repository/stockAlert'
import { popUntil, stack } from '#/routes/stack'
import { updateProductsCartFinishOrder } from '../operations/pastOrder'

/** The page after an order that was refused because prices or stock have changed. It lists the changes and updates the cart. */
export class ProductsOrderController extends ChangeNotifier {
  isBusy = false
  /** Begins with a comma, because the page writes the customer's first name before it. */
  readonly message: string
  /** True if prices or campaigns have changed: the customer can order at the new prices. False if products are only sold out. */
  readonly canContinue: boolean

  constructor(
    readonly page: string,
    changes: ChangedProductsModel,
  ) {
    super()
    const { message, canContinue } = describeChanges(changes)
    this.message = message
    this.canContinue = canContinue
  }

  updateProductsCart = () =>
    this.runWithFlag('isBusy', async () => {
      try {
        await updateProductsCartFinishOrder(scope.checkoutController, this.canContinue)
      } catch {
        return OurSnackbar.snackBarOf(true, 'Não foi possível atualizar o carrinho. Tente novamente')
      }
      if (stack.top?.id === this.page) popUntil('CartPage')
    })

  setStockAlert = ({ idSku }: ChangedProductModel) =>
    this.runWithFlag('isBusy', async () => {
      const { email = '', firstName = '' } = scope.userController.user ?? {}
      const isSaved = idSku !== null && (await stockAlert(email, idSku, firstName, true).catch(() => false))
      OurSnackbar.snackBarOf(
        !isSaved,
        isSaved
          ? 'Assim que o produto estiver em nosso estoque, entraremos em contato com você.'
          : 'Falha ao enviar. Tente novamente',
      )
    })
}

function describeChanges({ stock, price, exclusiveStock, exclusivePeriod }: ChangedProductsModel) {
  const soldOutCount = stock.length + exclusiveStock.length
  const repricedCount = price.length + exclusivePeriod.length
  if (!soldOutCount && !repricedCount) return { message: '', canContinue: false }
  if (!repricedCount) {
    const products = soldOutCount > 1 ? 'estes itens' : 'este item'
    return { message: `, infelizmente não possuimos mais ${products} em nosso estoque.`, canContinue: false }
  }
  const changes = [
    price.length && 'valores',
    soldOutCount && 'estoque nos produtos',
    exclusivePeriod.length && 'finalização das campanhas',
  ].filter(change => change !== 0)
  const products = repricedCount > 1 ? 'nos produtos' : 'no produto'
  const onlyChange = price.length ? `valores ${products}` : `campanhas ${products} `
  const changeText = changes.length > 1 ? new Intl.ListFormat('pt-BR').format(changes) : onlyChange
  const message = `, você esteve longe desta tela por muito tempo. Não se preocupe, você pode concluir sua compra, mas houve algumas mudanças de ${changeText} abaixo.`
  return { message, canContinue: true }
}

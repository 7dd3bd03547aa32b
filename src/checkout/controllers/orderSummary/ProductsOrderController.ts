import { scope } from '#/appConfig/scope'
import type { ChangedProductModel, ChangedProductsModel } from '#/checkout/models/orderSummary/ChangedProductsModel'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { OurSnackbar } from '#/core/OurSnackbar'
import { stockAlert } from '#/core/repository/stockAlert'
import { popUntil, stack } from '#/routes/stack'
import { updateProductsCartFinishOrder } from '../operations/pastOrder'

/** An order was refused because the shop has changed: brings the cart in line with it. */
export class ProductsOrderController extends ChangeNotifier {
  isBusy = false
  /** After the customer's first name. */
  readonly message: string
  /** What is left can be bought, at other prices. */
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
      const isTaken = idSku !== null && (await stockAlert(email, idSku, firstName, true).catch(() => false))
      OurSnackbar.snackBarOf(
        !isTaken,
        isTaken
          ? 'Assim que o produto estiver em nosso estoque, entraremos em contato com você.'
          : 'Falha ao enviar. Tente novamente',
      )
    })
}

function describeChanges({ stock, price, exclusiveStock, exclusivePeriod }: ChangedProductsModel) {
  const soldOut = stock.length + exclusiveStock.length
  const kinds = [
    price.length && 'valores',
    soldOut && 'estoque nos produtos',
    exclusivePeriod.length && 'finalização das campanhas',
  ]
  const changes = kinds.filter(kind => kind !== 0)
  if (!changes.length) return { message: '', canContinue: false }
  if (changes.length === 1 && soldOut) {
    const message = `, infelizmente não possuimos mais ${soldOut > 1 ? 'estes itens' : 'este item'} em nosso estoque.`
    return { message, canContinue: false }
  }
  const products = price.length + exclusivePeriod.length > 1 ? 'nos produtos' : 'no produto'
  const one = price.length ? `valores ${products}` : `campanhas ${products} `
  const change = changes.length > 1 ? new Intl.ListFormat('pt-BR').format(changes) : one
  const message = `, você esteve longe desta tela por muito tempo. Não se preocupe, você pode concluir sua compra, mas houve algumas mudanças de ${change} abaixo.`
  return { message, canContinue: true }
}

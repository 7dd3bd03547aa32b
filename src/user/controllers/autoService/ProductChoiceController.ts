import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { AutoAtendimentoProduto } from '#/user/models/autoService/AutoAtendimentoProduto'
import { getProductsList } from '#/user/repository/orders'

/** Which products of a delivery a request is about, and how many units of each. */
export class ProductChoiceController extends ChangeNotifier {
  products: AutoAtendimentoProduto[] = []
  chosen: AutoAtendimentoProduto[] = []
  isLoading = false
  hasFailed = false

  constructor(
    readonly order: string,
    readonly delivery: string | undefined,
    readonly isOffered: (product: AutoAtendimentoProduto) => boolean,
  ) {
    super()
    void this.load()
  }

  load = () =>
    this.during('isLoading', async () => {
      const deliveries = await getProductsList(this.order)
      this.hasFailed = !deliveries
      if (!deliveries) return
      const ours = deliveries.filter(({ id }) => !!id && id === this.delivery)
      this.products = ours.flatMap(({ items }) => items).filter(this.isOffered)
    })

  get isAllChosen() {
    return this.chosen.length === this.products.length
  }

  /** None when the product is not chosen. */
  choiceOf = ({ code }: AutoAtendimentoProduto) => this.chosen.find(product => product.code === code)

  /** Without a quantity the product is left out again. */
  choose(product: AutoAtendimentoProduto, quantity?: number) {
    const others = this.chosen.filter(({ code }) => code !== product.code)
    this.chosen = quantity ? [...others, { ...product, chosenQuantity: quantity }] : others
    this.notifyListeners()
  }

  chooseAll = (isChosen: boolean) => {
    this.chosen = isChosen ? this.products.map(product => ({ ...product, chosenQuantity: product.quantity })) : []
    this.notifyListeners()
  }
}

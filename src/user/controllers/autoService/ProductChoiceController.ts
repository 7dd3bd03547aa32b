import { Loader } from '#/core/Loader'
import type { AutoAtendimentoProduto } from '#/user/models/autoService/AutoAtendimentoProduto'
import { getProductsList } from '#/user/repository/orders'

/** Which products of a delivery a request is about, and how many units of each. */
export class ProductChoiceController extends Loader<AutoAtendimentoProduto[]> {
  chosen: AutoAtendimentoProduto[] = []

  constructor(order: string, delivery: string | undefined, isOffered: (product: AutoAtendimentoProduto) => boolean) {
    super(async () => {
      const { value: deliveries, failure } = await getProductsList(order)
      if (failure) return { failure }
      const ours = deliveries.filter(({ id }) => !!id && id === delivery)
      return { value: ours.flatMap(({ items }) => items).filter(isOffered) }
    })
  }

  get products() {
    return this.value ?? []
  }

  get isAllChosen() {
    return this.chosen.length === this.products.length
  }

  /** None when the product is not chosen. */
  findChosen = ({ code }: AutoAtendimentoProduto) => this.chosen.find(product => product.code === code)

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

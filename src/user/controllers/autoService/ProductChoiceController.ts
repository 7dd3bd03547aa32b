import { Loader } from '#/core/Loader'
import type { AutoAtendimentoProduto } from '#/user/models/autoService/AutoAtendimentoProduto'
import { getProductsList as fetchDeliveries } from '#/user/repository/orders'

/** Lets the customer choose the products of a delivery that they need help with, and how many units of each. */
export class ProductChoiceController extends Loader<AutoAtendimentoProduto[]> {
  chosen: AutoAtendimentoProduto[] = []

  constructor(order: string, delivery: string | undefined, isOffered: (product: AutoAtendimentoProduto) => boolean) {
    super(async () => {
      const { value: deliveries, failure } = await fetchDeliveries(order)
      if (failure) return { failure }
      const chosenDeliveries = deliveries.filter(({ id }) => !!id && id === delivery)
      return { value: chosenDeliveries.flatMap(({ items }) => items).filter(isOffered) }
    })
  }

  get products() {
    return this.value ?? []
  }

  get areAllChosen() {
    return this.chosen.length === this.products.length
  }

  findChosen = ({ code }: AutoAtendimentoProduto) => this.chosen.find(product => product.code === code)

  /** Chooses this quantity of a product. Without a quantity, removes the product from the choice. */
  setChosenQuantity(product: AutoAtendimentoProduto, quantity?: number) {
    const others = this.chosen.filter(({ code }) => code !== product.code)
    this.chosen = quantity ? [...others, { ...product, chosenQuantity: quantity }] : others
    this.notifyListeners()
  }

  chooseAllOrNone = (isChosen: boolean) => {
    this.chosen = isChosen ? this.products.map(product => ({ ...product, chosenQuantity: product.quantity })) : []
    this.notifyListeners()
  }
}

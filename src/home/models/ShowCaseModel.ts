import { ProductHomeModel } from './ProductHomeModel'

export type ShowCaseModel = ReturnType<typeof ShowCaseModel.fromJson>

/** A shelf: its title and its products. */
export const ShowCaseModel = {
  fromJson: (title: string, products: unknown[]) => ({ title, products: ProductHomeModel.listFromJson(products) }),
}

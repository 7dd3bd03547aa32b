import { ProductHomeModel } from './ProductHomeModel'

export type ShowCaseModel = ReturnType<typeof ShowCaseModel.fromJson>

/** A shelf of the home: a title with a row of products. */
export const ShowCaseModel = {
  fromJson: (title: string, products: unknown[]) => ({ title, products: ProductHomeModel.listFromJson(products) }),
}

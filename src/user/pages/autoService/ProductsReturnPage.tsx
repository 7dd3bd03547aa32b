/*
 * Lets the customer choose products of the delivery, then continues with a copy of the request
 * that holds them in `productsReturn`.
 */
import { ProductChoice } from '#/user/components/autoService/ProductChoice'
import type { ServiceStep } from './table'

export const ProductsReturnPage = ({ controller, request }: ServiceStep) => (
  <ProductChoice
    title="Selecione o(s) produto(s) que quer devolver"
    controller={controller}
    delivery={request.delivery}
    onContinue={productsReturn => controller.onTapValidationsActions({ ...request, productsReturn })}
  />
)

/*
 * Lets the customer choose among the delivery's products that have technical assistance, then
 * continues with a copy of the request that holds the choice in `productsTechnicalAssistance`.
 */
import { ProductChoice } from '#/user/components/autoService/ProductChoice'
import type { ServiceStep } from './table'

export const TechnicalAssistanceProductPage = ({ controller, request }: ServiceStep) => (
  <ProductChoice
    title="Selecione o(s) produto(s) para Assistência Técnica"
    controller={controller}
    delivery={request.delivery}
    isOffered={product => product.hasTechnicalAssistance}
    onContinue={chosen => controller.onTapValidationsActions({ ...request, productsTechnicalAssistance: chosen })}
  />
)

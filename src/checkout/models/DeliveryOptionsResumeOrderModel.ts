import { DeliveriesResumeOrderModel } from '#/checkout/models/DeliveriesResumeOrderModel'
import { read } from '#/core/models/read'

export type DeliveryOptionsResumeOrderModel = ReturnType<typeof DeliveryOptionsResumeOrderModel.fromJson>

/** One way to deliver the whole order. It may consist of several deliveries on different days. */
export const DeliveryOptionsResumeOrderModel = {
  fromJson(json: unknown, screen: string) {
    const { text, decimal, amount, flag, list } = read(json)
    return {
      titleOption: text('tituloOpcao'),
      /** The price of the delivery. 0 if it is free. */
      optionValue: amount('valorOpcao'),
      /** The order's total with this delivery, if the customer pays by PIX or billet. */
      totalValueOptional: amount('valorTotalVistaOpcional'),
      /** The order's total with this delivery, if the customer pays in instalments. */
      totalValueDeadlineOptional: amount('valorTotalPrazoOpcional'),
      /** The amount of one instalment in the plan with the most instalments. */
      installmentValueMaximumQuantity: decimal('valorMaximoParcela'),
      isAlternativeOption: flag('opcaoAlternativa'),
      /** True for the express delivery. */
      optionZuno: flag('opcaoZuno'),
      deliveries: list('entregas', delivery => DeliveriesResumeOrderModel.fromJson(delivery, screen)),
    }
  },
}

import { DeliveriesResumeOrderModel } from '#/checkout/models/DeliveriesResumeOrderModel'
import { read } from '#/core/models/read'

export type DeliveryOptionsResumeOrderModel = ReturnType<typeof DeliveryOptionsResumeOrderModel.fromJson>

/** One way in which the whole order can be delivered. */
export const DeliveryOptionsResumeOrderModel = {
  fromJson(json: unknown, screen: string) {
    const { text, decimal, amount, flag, list } = read(json)
    return {
      titleOption: text('tituloOpcao'),
      /** 0 is free. */
      optionValue: amount('valorOpcao'),
      totalValueOptional: amount('valorTotalVistaOpcional'),
      totalValueDeadlineOptional: amount('valorTotalPrazoOpcional'),
      installmentValueMaximumQuantity: decimal('valorMaximoParcela'),
      isAlternativeOption: flag('opcaoAlternativa'),
      /** The express service. */
      optionZuno: flag('opcaoZuno'),
      deliveries: list('entregas', delivery => DeliveriesResumeOrderModel.fromJson(delivery, screen)),
    }
  },
}

import { DeliveriesResumeOrderModel, throwIfUnreadable } from '#/checkout/models/DeliveriesResumeOrderModel'
import { DeliveryOptionsResumeOrderModel } from '#/checkout/models/DeliveryOptionsResumeOrderModel'
import { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { findLongestInterestFreePlan, InstallmentsModel } from '#/core/models/InstallmentsModel'
import { isRecord, read } from '#/core/models/read'
import { getExpressCutOff } from './getExpressCutOff'

export type ResumeOrderModel = ReturnType<typeof ResumeOrderModel.fromJson>

const asIs = (json: unknown) => json

/** The server's view of the cart at one step of the checkout. The screen that asks decides how forecasts are worded. */
export const ResumeOrderModel = {
  fromJson(json: unknown, screen: string) {
    const { list, flag, object, has } = read(json)
    const resume = read(object('resumoCheckOut', asIs))
    const { text, integer, decimal, amount } = resume

    const installments = list('parcelas', InstallmentsModel.fromJson)
    const offer = findLongestInterestFreePlan(installments)
    const longestPlan = offer ?? installments.findLast(plan => plan.porcentagemJurosParcela <= 0)
    const maximumNumberOfInstallments = integer('quantidadeMaximaParcelas')
    const totalValueDeadline = amount('valorTotalPrazo')
    const deliveries = list('entregas', delivery => DeliveriesResumeOrderModel.fromJson(delivery, screen))
    const items = deliveries.flatMap(delivery => delivery.items)
    throwIfUnreadable(list('entregas', asIs), items)
    const options = list('opcoesDeEntrega', option => DeliveryOptionsResumeOrderModel.fromJson(option, screen))
    const deliveryOptions = sortOptions(removeUnknownOptions(options, deliveries))

    return {
      isShippingCalculated: !resume.flag('freteNaoCalculado', true),
      isUsesPoints: resume.flag('bitUtilizaPontos'),
      isPickupChecked: resume.flag('retiraCD'),
      isFreeShippingException: resume.flag('excecaoFreteGratis'),
      /** The express service is the chosen delivery. */
      isZunoDelivery: resume.flag('entregaZuno'),
      isEligibleZunoDelivery: resume.flag('elegivelEntregaZuno'),
      isDisplaysExtendedWarrantyModal: flag('exibeModalGarantiaEstendida'),
      isAlternativeOption: resume.flag('opcaoAlternativaEscolhida'),
      paymentOfTwoCards: flag('permitePagamentoDoisCartoes'),

      /** Money as the server writes it: "1234,50". */
      quantityTotalValuePointsBalanceOrder: text('quantidadeTotalValorPontosSaldoPedido', '0,00'),
      quantityTotalPointsCustomer: integer('quantidadeTotalPontosCliente'),
      quantityTotalPossiblePoints: integer('quantidadeTotalPontosPossiveis'),
      quantityTotalPointsBalanceOrder: integer('quantidadeTotalPontosSaldoPedido'),

      minDeliveryDate: text('prazoMinimoEntrega'),
      maxDeliveryDate: text('prazoMaximoEntrega'),
      exibitionDate: text('textoExibicaoData'),
      /** Working days. */
      deliveryTime: integer('prazoEntrega', null),

      maximumNumberOfInstallments,
      /** The longest plan without interest; none when nothing is left to pay. */
      interestFreePlan: longestPlan
        ? { count: longestPlan.quantidadeParcelas, value: longestPlan.valorParcela, total: longestPlan.valorTotal }
        : maximumNumberOfInstallments && !installments.length
          ? { count: maximumNumberOfInstallments, value: decimal('valorParcelaQuantidadeMaxima'), total: totalValueDeadline }
          : undefined,
      /** In how many instalments the price of a warranty is told. */
      warrantyInstallments: offer?.quantidadeParcelas ?? maximumNumberOfInstallments,
      customerShippingValue: amount('freteCliente'),
      valueCouponValueDeadline: decimal('valorCupomValePrazo'),
      totalValue: amount('valorTotalVista'),
      totalValueDeadline,
      subTotalValue: amount('subTotalVista'),
      subTotalValueDeadline: amount('subTotalPrazo'),
      installmentValueMaximumQuantity: decimal('valorParcelaQuantidadeMaxima'),
      totalGuaranteeValue: decimal('valorTotalGarantia'),
      discountValue: decimal('valorDesconto'),
      totalValueOptional: amount('valorTotalVistaOpcional'),
      totalValueDeadlineOptional: amount('valorTotalPrazoOpcional'),
      optionalShippingValue: amount('valorFreteOpcional'),
      installmentValueMaximumQuantityOptional: decimal('valorParcelaQuantidadeMaximaOpcional'),

      installments,
      establishmentsPickup: resume.list('filiaisRetiraCD', EstablishmentsPickupModel.fromJson),
      items,
      /** The answer tells what the cart holds, though it be nothing. */
      isCartIncluded: has('entregas'),
      /** Whose the cart is; nobody's before the delivery step. */
      customerId: list('entregas', delivery => read(delivery).integer('customerId', null))[0] ?? null,
      deliveries,
      deliveryOptions,
      chosenOptionDeliveries: list('entregasDaOpcaoEscolhida', asIs).filter(isRecord),
      /** By this phone's clock, fixed with the answer; none when it is over. */
      expressCutOff: getExpressCutOff(resume.object('dadosFrete', asIs)),
      /** Freight data as the server sends them. */
      shippingData: resume.object('dadosFrete', data => data as Record<string, unknown>) ?? null,

      get deliveryZunoOption(): DeliveryOptionsResumeOrderModel | null {
        return deliveryOptions.find(option => option.optionZuno) ?? null
      },
    }
  },
}

/**
 * An order names the express and the alternative delivery; any other is ordered as the ordinary one. Of several such only the one
 * that the cart has now can be that.
 */
function removeUnknownOptions(options: DeliveryOptionsResumeOrderModel[], deliveries: DeliveriesResumeOrderModel[]) {
  const shape = (deliveries: DeliveriesResumeOrderModel[]) =>
    JSON.stringify(deliveries.map(({ minDate, maxDate, deliveryValue }) => [minDate, maxDate, deliveryValue]))
  const others = options.filter(({ optionZuno, isAlternativeOption }) => !optionZuno && !isAlternativeOption)
  const ordinary = deliveries.length && others.find(option => shape(option.deliveries) === shape(deliveries))
  return ordinary ? options.filter(option => option === ordinary || !others.includes(option)) : options
}

/** Priced options come before free ones, the express service after its like. */
function sortOptions(options: DeliveryOptionsResumeOrderModel[]) {
  const moveToEnd = (list: DeliveryOptionsResumeOrderModel[], isLast: (option: DeliveryOptionsResumeOrderModel) => boolean) => [
    ...list.filter(option => !isLast(option)).reverse(),
    ...list.filter(isLast),
  ]
  const expressLast = moveToEnd(options, option => option.optionZuno)
  return moveToEnd(expressLast, option => option.optionValue === 0)
}

import { DeliveriesResumeOrderModel, throwIfAllProductsUnreadable } from '#/checkout/models/DeliveriesResumeOrderModel'
import { DeliveryOptionsResumeOrderModel } from '#/checkout/models/DeliveryOptionsResumeOrderModel'
import { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { findLongestInterestFreePlan as findPlanMarkedInterestFree, InstallmentsModel } from '#/core/models/InstallmentsModel'
import { isRecord, keepUnparsed, read } from '#/core/models/read'
import { getExpressCutOff } from './getExpressCutOff'

export type ResumeOrderModel = ReturnType<typeof ResumeOrderModel.fromJson>

/** The cart as the service sees it, with its totals and deliveries. `screen` decides how the delivery dates are worded. */
export const ResumeOrderModel = {
  fromJson(json: unknown, screen: string) {
    const { list, flag, object, has } = read(json)
    const resume = read(object('resumoCheckOut', keepUnparsed))
    const { text, integer, decimal, amount } = resume

    const installments = list('parcelas', InstallmentsModel.fromJson)
    const maximumNumberOfInstallments = integer('quantidadeMaximaParcelas')
    const installmentValueMaximumQuantity = decimal('valorParcelaQuantidadeMaxima')
    const totalValueDeadline = amount('valorTotalPrazo')
    const isNothingToPay = maximumNumberOfInstallments === 0
    const summaryPlan = isNothingToPay
      ? undefined
      : { count: maximumNumberOfInstallments, value: installmentValueMaximumQuantity, total: totalValueDeadline }
    const deliveries = list('entregas', delivery => DeliveriesResumeOrderModel.fromJson(delivery, screen))
    const items = deliveries.flatMap(delivery => delivery.items)
    throwIfAllProductsUnreadable(list('entregas', keepUnparsed), items)
    const options = list('opcoesDeEntrega', option => DeliveryOptionsResumeOrderModel.fromJson(option, screen))
    const deliveryOptions = sortDeliveryOptions(keepOrderableOptions(options, deliveries))

    return {
      isShippingCalculated: !resume.flag('freteNaoCalculado', true),
      isUsesPoints: resume.flag('bitUtilizaPontos'),
      isPickupChecked: resume.flag('retiraCD'),
      isFreeShippingException: resume.flag('excecaoFreteGratis'),
      /** True if the express delivery is chosen. */
      isZunoDelivery: resume.flag('entregaZuno'),
      isEligibleZunoDelivery: resume.flag('elegivelEntregaZuno'),
      isDisplaysExtendedWarrantyModal: flag('exibeModalGarantiaEstendida'),
      isAlternativeOption: resume.flag('opcaoAlternativaEscolhida'),
      paymentOfTwoCards: flag('permitePagamentoDoisCartoes'),

      /** What the points take off the total, as the service writes it: "1234,50". */
      quantityTotalValuePointsBalanceOrder: text('quantidadeTotalValorPontosSaldoPedido', '0,00'),
      quantityTotalPointsCustomer: integer('quantidadeTotalPontosCliente'),
      quantityTotalPossiblePoints: integer('quantidadeTotalPontosPossiveis'),
      quantityTotalPointsBalanceOrder: integer('quantidadeTotalPontosSaldoPedido'),

      minDeliveryDate: text('prazoMinimoEntrega'),
      maxDeliveryDate: text('prazoMaximoEntrega'),
      exibitionDate: text('textoExibicaoData'),
      /** The time until the delivery, in working days. Null if the service doesn't say. */
      deliveryTime: integer('prazoEntrega', null),

      maximumNumberOfInstallments,
      /**
       * The longest instalment plan without interest. If the service lists no plans, this is the plan in its summary, which is
       * assumed to have no interest. Undefined if all plans bear interest, or if nothing is left to pay.
       */
      interestFreePlan: installments.length ? findInterestFreePlan(installments) : summaryPlan,
      /** In how many instalments the app shows the price of a warranty. */
      warrantyInstallments: findPlanMarkedInterestFree(installments)?.quantidadeParcelas ?? maximumNumberOfInstallments,
      customerShippingValue: amount('freteCliente'),
      valueCouponValueDeadline: decimal('valorCupomValePrazo'),
      totalValue: amount('valorTotalVista'),
      totalValueDeadline,
      subTotalValue: amount('subTotalVista'),
      subTotalValueDeadline: amount('subTotalPrazo'),
      installmentValueMaximumQuantity,
      totalGuaranteeValue: decimal('valorTotalGarantia'),
      discountValue: decimal('valorDesconto'),
      totalValueOptional: amount('valorTotalVistaOpcional'),
      totalValueDeadlineOptional: amount('valorTotalPrazoOpcional'),
      optionalShippingValue: amount('valorFreteOpcional'),
      installmentValueMaximumQuantityOptional: decimal('valorParcelaQuantidadeMaximaOpcional'),

      installments,
      establishmentsPickup: resume.list('filiaisRetiraCD', EstablishmentsPickupModel.fromJson),
      items,
      /** False if the response doesn't list the products of the cart. An empty `items` then doesn't mean an empty cart. */
      isCartIncluded: has('entregas'),
      /** The id of the customer to whom the service has assigned the cart. Null if the cart belongs to nobody yet. */
      customerId: list('entregas', delivery => read(delivery).integer('customerId', null))[0] ?? null,
      deliveries,
      deliveryOptions,
      chosenOptionDeliveries: list('entregasDaOpcaoEscolhida', keepUnparsed).filter(isRecord),
      /** Until when the customer can order with express delivery. Null if it is too late today, or unknown. */
      expressCutOff: getExpressCutOff(resume.object('dadosFrete', keepUnparsed)),
      /** The service's data about deliveries and prices, which the page "Simule o Frete" parses. */
      shippingData: resume.object('dadosFrete', data => data as Record<string, unknown>) ?? null,

      get deliveryZunoOption(): DeliveryOptionsResumeOrderModel | null {
        return deliveryOptions.find(option => option.optionZuno) ?? null
      },
    }
  },
}

function findInterestFreePlan(plans: InstallmentsModel[]) {
  // if the service has marked no plan as free of interest, take the longest one with an interest rate of 0, which comes last
  const plan = findPlanMarkedInterestFree(plans) ?? plans.findLast(({ porcentagemJurosParcela: rate }) => rate <= 0)
  return plan && { count: plan.quantidadeParcelas, value: plan.valorParcela, total: plan.valorTotal }
}

type Option = DeliveryOptionsResumeOrderModel

/** Removes the options that customers can't order. If the ordinary option can't be recognised, keeps all options. */
function keepOrderableOptions(options: Option[], cartDeliveries: DeliveriesResumeOrderModel[]) {
  if (!cartDeliveries.length) return options
  const isExpressOrAlternative = (option: Option) => option.optionZuno || option.isAlternativeOption
  // the service doesn't mark the ordinary option, so recognise it by its dates and prices: the cart's deliveries have the same
  const ordinaryOption = options.find(
    option => !isExpressOrAlternative(option) && haveSameDatesAndPrices(option.deliveries, cartDeliveries),
  )
  if (!ordinaryOption) return options // it isn't clear which options can't be ordered
  // leave out the others: if the customer chose one, the order would still get the ordinary delivery, at another date or price
  return options.filter(option => option === ordinaryOption || isExpressOrAlternative(option))
}

function haveSameDatesAndPrices(first: DeliveriesResumeOrderModel[], second: DeliveriesResumeOrderModel[]) {
  const toText = (deliveries: DeliveriesResumeOrderModel[]) =>
    JSON.stringify(deliveries.map(({ minDate, maxDate, deliveryValue }) => [minDate, maxDate, deliveryValue]))
  return toText(first) === toText(second)
}

function sortDeliveryOptions(options: Option[]) {
  const express = options.filter(option => option.optionZuno)
  const others = options.filter(option => !option.optionZuno)
  const isFree = (option: Option) => option.optionValue === 0
  const hasPrice = (option: Option) => !isFree(option)
  // The store prescribes this sequence. Two of these groups arrive in reverse order, so reverse the options in each of them.
  return [
    ...express.filter(hasPrice).reverse(),
    ...others.filter(hasPrice),
    ...others.filter(isFree).reverse(),
    ...express.filter(isFree),
  ]
}

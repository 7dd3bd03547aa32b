import { DeliveriesResumeOrderModel, throwIfAllProductsUnreadable } from '#/checkout/models/DeliveriesResumeOrderModel'
import { DeliveryOptionsResumeOrderModel } from '#/checkout/models/DeliveryOptionsResumeOrderModel'
import { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { findLongestInterestFreePlan, InstallmentsModel } from '#/core/models/InstallmentsModel'
import { isRecord, keepUnparsed, read } from '#/core/models/read'
import { getExpressCutOff } from './getExpressCutOff'

export type ResumeOrderModel = ReturnType<typeof ResumeOrderModel.fromJson>

/** The cart as the service sees it, with its totals and deliveries. Each `screen` has its own words for the delivery dates. */
export const ResumeOrderModel = {
  fromJson(json: unknown, screen: string) {
    const { list, flag, object, has } = read(json)
    const resume = read(object('resumoCheckOut', keepUnparsed))
    const { text, integer, decimal, amount } = resume

    const installments = list('parcelas', InstallmentsModel.fromJson)
    const maximumNumberOfInstallments = integer('quantidadeMaximaParcelas')
    const installmentValueMaximumQuantity = decimal('valorParcelaQuantidadeMaxima')
    const totalValueDeadline = amount('valorTotalPrazo')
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
      interestFreePlan: chooseInterestFreePlan(installments, {
        count: maximumNumberOfInstallments,
        value: installmentValueMaximumQuantity,
        total: totalValueDeadline,
      }),
      /** In how many instalments the app shows the price of a warranty. */
      warrantyInstallments: findLongestInterestFreePlan(installments)?.quantidadeParcelas ?? maximumNumberOfInstallments,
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

/** Returns the longest instalment plan without interest. Undefined if all plans bear interest, or if nothing is left to pay. */
function chooseInterestFreePlan(plans: InstallmentsModel[], summaryPlan: { count: number; value: number; total: number }) {
  if (!plans.length) {
    const isNothingToPay = summaryPlan.count === 0
    return isNothingToPay ? undefined : summaryPlan // the plan in the service's summary counts as free of interest
  }
  // if the service has marked no plan as free of interest, look for plans with an interest rate of 0
  const plan = findLongestInterestFreePlan(plans) ?? findLongestPlanWithoutRate(plans)
  return plan && { count: plan.quantidadeParcelas, value: plan.valorParcela, total: plan.valorTotal }
}

/** The service sends the longest plan last. */
const findLongestPlanWithoutRate = (plans: InstallmentsModel[]) => plans.findLast(plan => plan.porcentagemJurosParcela <= 0)

/** Removes the options for which an order would get another delivery or price than the customer sees. */
function keepOrderableOptions(options: DeliveryOptionsResumeOrderModel[], cartDeliveries: DeliveriesResumeOrderModel[]) {
  if (!cartDeliveries.length) return options
  const isExpressOrAlternative = (option: DeliveryOptionsResumeOrderModel) => option.optionZuno || option.isAlternativeOption
  // Customers can order the express, the alternative and the ordinary option, but no other. The ordinary option has the dates and
  // prices of the cart itself.
  const ordinary = options.find(
    option => !isExpressOrAlternative(option) && haveSameDatesAndPrices(option.deliveries, cartDeliveries),
  )
  if (!ordinary) return options // it isn't clear which options can't be ordered
  return options.filter(option => option === ordinary || isExpressOrAlternative(option))
}

function haveSameDatesAndPrices(some: DeliveriesResumeOrderModel[], others: DeliveriesResumeOrderModel[]) {
  const toText = (deliveries: DeliveriesResumeOrderModel[]) =>
    JSON.stringify(deliveries.map(({ minDate, maxDate, deliveryValue }) => [minDate, maxDate, deliveryValue]))
  return toText(some) === toText(others)
}

function sortDeliveryOptions(options: DeliveryOptionsResumeOrderModel[]) {
  const select = (group: { isFree: boolean; isExpress: boolean }) =>
    options.filter(({ optionValue, optionZuno: isExpress }) => {
      const isFree = optionValue === 0
      return isFree === group.isFree && isExpress === group.isExpress
    })
  // the store prescribes this sequence, in which two groups have the reverse of the service's order
  return [
    ...select({ isFree: false, isExpress: true }).reverse(),
    ...select({ isFree: false, isExpress: false }),
    ...select({ isFree: true, isExpress: false }).reverse(),
    ...select({ isFree: true, isExpress: true }),
  ]
}

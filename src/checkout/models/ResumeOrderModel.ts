import { DeliveriesResumeOrderModel, throwIfProductsUnreadable } from '#/checkout/models/DeliveriesResumeOrderModel'
import { DeliveryOptionsResumeOrderModel } from '#/checkout/models/DeliveryOptionsResumeOrderModel'
import { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { findLongestInterestFreePlan, InstallmentsModel } from '#/core/models/InstallmentsModel'
import { isRecord, keepUnparsed, read } from '#/core/models/read'
import { getExpressCutOff } from './getExpressCutOff'

export type ResumeOrderModel = ReturnType<typeof ResumeOrderModel.fromJson>

/** The cart as the service sees it, with its totals and deliveries. The words of the forecasts depend on the `screen`. */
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
    throwIfProductsUnreadable(list('entregas', keepUnparsed), items)
    const options = list('opcoesDeEntrega', option => DeliveryOptionsResumeOrderModel.fromJson(option, screen))
    const deliveryOptions = sortOptions(keepOrderableOptions(options, deliveries))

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
      interestFreePlan: findInterestFreePlan(installments, {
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
      /** False if the response doesn't list the products of the cart. An empty `items` then doesn't mean that the cart is empty. */
      isCartIncluded: has('entregas'),
      /** The id of the customer to whom the service has assigned the cart. Null if the cart belongs to nobody yet. */
      customerId: list('entregas', delivery => read(delivery).integer('customerId', null))[0] ?? null,
      deliveries,
      deliveryOptions,
      chosenOptionDeliveries: list('entregasDaOpcaoEscolhida', keepUnparsed).filter(isRecord),
      /** Until when the customer can order with express delivery. Null if it is too late today, or unknown. */
      expressCutOff: getExpressCutOff(resume.object('dadosFrete', keepUnparsed)),
      /** The freight for the page "Simule o Frete", not parsed yet. */
      shippingData: resume.object('dadosFrete', data => data as Record<string, unknown>) ?? null,

      get deliveryZunoOption(): DeliveryOptionsResumeOrderModel | null {
        return deliveryOptions.find(option => option.optionZuno) ?? null
      },
    }
  },
}

/** Returns the longest instalment plan without interest. Undefined if all plans bear interest, or if nothing is left to pay. */
function findInterestFreePlan(plans: InstallmentsModel[], summaryPlan: { count: number; value: number; total: number }) {
  // if the service sends no list of plans, the plan in its summary counts as free of interest
  if (!plans.length) return summaryPlan.count === 0 ? undefined : summaryPlan
  const markedPlan = findLongestInterestFreePlan(plans)
  // if the service has marked no plan as free of interest, the interest rates tell which plans are
  const plan = markedPlan ?? plans.findLast(({ porcentagemJurosParcela: interestRate }) => interestRate <= 0)
  return plan && { count: plan.quantidadeParcelas, value: plan.valorParcela, total: plan.valorTotal }
}

/**
 * An order can only ask for the express, the alternative or the ordinary delivery. Any other option would be delivered and
 * charged as the ordinary one, so this removes it. If it isn't clear which option is the ordinary one, keeps them all.
 */
function keepOrderableOptions(options: DeliveryOptionsResumeOrderModel[], cartDeliveries: DeliveriesResumeOrderModel[]) {
  if (!cartDeliveries.length) return options
  const isExpressOrAlternative = (option: DeliveryOptionsResumeOrderModel) => option.optionZuno || option.isAlternativeOption
  // the ordinary option has the same dates and prices as the cart itself
  const ordinary = options.find(
    option => !isExpressOrAlternative(option) && haveSameDatesAndPrices(option.deliveries, cartDeliveries),
  )
  if (!ordinary) return options
  return options.filter(option => option === ordinary || isExpressOrAlternative(option))
}

function haveSameDatesAndPrices(some: DeliveriesResumeOrderModel[], others: DeliveriesResumeOrderModel[]) {
  const toText = (deliveries: DeliveriesResumeOrderModel[]) =>
    JSON.stringify(deliveries.map(({ minDate, maxDate, deliveryValue }) => [minDate, maxDate, deliveryValue]))
  return toText(some) === toText(others)
}

/** Puts the options into the sequence that the store prescribes. Two of the groups show the service's options in reverse. */
function sortOptions(options: DeliveryOptionsResumeOrderModel[]) {
  const select = (group: { isFree: boolean; isExpress: boolean }) =>
    options.filter(({ optionValue, optionZuno }) => (optionValue === 0) === group.isFree && optionZuno === group.isExpress)
  return [
    ...select({ isFree: false, isExpress: true }).reverse(),
    ...select({ isFree: false, isExpress: false }),
    ...select({ isFree: true, isExpress: false }).reverse(),
    ...select({ isFree: true, isExpress: true }),
  ]
}

/*
 * Answers the app's request to resume a checkout by recomputing the cart's deliveries, prices and
 * payment plans. The handler checks field names and the cart, then buildResume looks up delivery
 * options, settles on one, saves it to the cart and prices everything with its freight. The small
 * converters below turn deliveries, options and cart lines into the app's JSON. The save has to
 * precede them, because toDeliveryJson reads the freight back from the cart.
 */
import { Hono } from 'hono'
import { getInterestFreeCount, toCents } from '../catalogue/prices'
import { formatTimestamp } from '../clock'
import { getOffer } from '../product/offers'
import { type Cart, type CartLine, findCart, getPurchaseLimit } from './carts'
import {
  type Delivery,
  type DeliveryChoice,
  type DeliveryOffer,
  type DeliveryOption,
  findDeliveryOptions,
  getChosenDelivery,
  saveChosenDelivery,
} from './deliveries'
import { calculateTotals, findWarranty, getInstallmentPlans, toInstallmentsJson } from './totals'

/**
 * Adding a field here or to DeliveryChoice is not enough: it must also be listed in knownFields,
 * or requests that carry it get a 400.
 */
interface ResumeRequest extends DeliveryChoice {
  checkoutId: number
  cep: string
  calculaFrete: boolean
  codigoCliente: number
  mostraOpcaoZuno: boolean | null
}

/**
 * Requests with any other field are refused. If this service ignored a field that chooses another way to deliver, the customer
 * would get the standard delivery without noticing.
 */
const knownFields = [
  'checkoutId',
  'cep',
  'calculaFrete',
  'codigoCliente',
  'mostraOpcaoZuno',
  'multiplosCdsRetira',
  'step',
  'retiraCD',
  'idEstabelecimento',
  'opcaoAlternativa',
  'salvaOpcaoZuno',
]

/** Returns the cart with its totals, payment plans and deliveries, and saves the delivery that the request chooses. */
export const resume = new Hono().post('/carrinho/produto/checkout/v2', async c => {
  const request: ResumeRequest = await c.req.json()
  // Compares names alone, so a known field with an odd value passes. Several unknown names end up
  // comma-separated in the message, for example "a,b".
  const unknownFields = Object.keys(request).filter(field => !knownFields.includes(field))
  if (unknownFields.length) return c.json({ message: `Campos desconhecidos: ${unknownFields}` }, 400)
  const cart = findCart(request.checkoutId)
  if (!cart) return c.json({ message: 'Carrinho não encontrado' }, 404)
  return c.json({ results: await buildResume(cart, request) })
})

/**
 * Freight feeds the totals and the totals feed the instalments, so the steps down to the return
 * depend on their order.
 */
async function buildResume(cart: Cart, request: ResumeRequest) {
  // Separates two cases that both leave offer undefined: if freight was not asked for,
  // freteCliente is the chosen value; if it was asked for but nothing was found, freteCliente is
  // -1.
  const isFreightRequested = request.calculaFrete && request.cep.length > 0
  const offer = isFreightRequested ? await findDeliveryOptions(cart, request.cep) : undefined
  // False and null in mostraOpcaoZuno both hide express options. The filtered list also feeds the
  // choice, elegivelEntregaZuno and dadosFrete, so a hidden option shows up in none of them.
  const options = offer?.options.filter(option => !option.isExpress || request.mostraOpcaoZuno) ?? []
  // a billet is paid too late for the express delivery
  const salvaOpcaoZuno = request.salvaOpcaoZuno && cart.payment?.type !== 'B'
  // Passes the filtered options in place of the offer's own, and undefined if there is no offer.
  // The corrected salvaOpcaoZuno comes after the spread so that it replaces the requested one.
  const chosen = getChosenDelivery(offer && { ...offer, options }, { ...request, salvaOpcaoZuno })
  // Must run before the response is built, since toDeliveryJson takes its instalment count from
  // cart.delivery.
  saveChosenDelivery(cart, request.cep, chosen)

  const { store, option, value, isExpress } = chosen
  const totals = calculateTotals(cart, value)
  const installments = toInstallmentsJson(getInstallmentPlans(totals))
  // Compared with undefined below, not tested for truth, because a freight of 0 is a valid pickup
  // and still needs its own totals.
  const otherFreight = getOtherFreight(offer)
  const otherTotals = otherFreight === undefined ? undefined : calculateTotals(cart, otherFreight)
  const express = options.find(option => option.isExpress)
  // Deliveries of 3, 7 and 7 days give the first one of 7, as a tie keeps the earlier. An option
  // needs at least one delivery, because reduce without a start value throws on an empty array.
  const slowest = option?.deliveries.reduce((one, other) => (other.days > one.days ? other : one))
  // Without a chosen option, all lines go into one undated delivery, so the app still receives the
  // items. An empty cart gives no delivery at all.
  const deliveries = option?.deliveries ?? (cart.lines.length ? [createUndatedDelivery(cart.lines)] : [])

  // If discounts cover the whole order there are no instalment plans, so the maximum count and its
  // value are both 0.
  return {
    exibeModalGarantiaEstendida:
      cart.lines.some(line => line.product.warranties.length) && !cart.lines.some(line => line.warrantyId),
    permitePagamentoDoisCartoes: totals.totalDeadline >= 100,
    parcelas: installments,
    entregas: deliveries.map(delivery => toDeliveryJson(delivery, cart)),
    opcoesDeEntrega: options.map(option => toDeliveryOptionJson(option, cart)),
    // empty for a pickup, because the order review would promise the days of a delivery that nobody has chosen
    entregasDaOpcaoEscolhida: (store ? [] : deliveries).map(delivery => ({
      ...toDatesJson(delivery),
      tituloEntrega: delivery.title,
      itens: delivery.lines.map(({ product, quantity, warrantyId }) => ({
        qtd: quantity,
        nome: product.name,
        idWarranty: warrantyId ?? 0,
        freteGratis: product.freeShippingText,
      })),
    })),
    resumoCheckOut: {
      freteNaoCalculado: !offer,
      freteCliente: isFreightRequested && !offer ? -1 : value,
      subTotalVista: totals.products,
      subTotalPrazo: totals.productsDeadline,
      valorTotalGarantia: totals.warranties,
      valorCupomValePrazo: totals.coupon,
      valorTotalVista: totals.total,
      valorTotalPrazo: totals.totalDeadline,
      valorDesconto: toCents(totals.totalDeadline - totals.total),
      quantidadeMaximaParcelas: installments.length,
      valorParcelaQuantidadeMaxima: installments.at(-1)?.valorParcela ?? 0,

      opcaoAlternativaEscolhida: !store && !!option?.isAlternative,
      valorFreteOpcional: otherFreight ?? 0,
      valorTotalVistaOpcional: otherTotals?.total ?? 0,
      valorTotalPrazoOpcional: otherTotals?.totalDeadline ?? 0,
      valorParcelaQuantidadeMaximaOpcional: otherTotals ? (getInstallmentPlans(otherTotals).at(-1)?.value ?? 0) : 0,

      bitUtilizaPontos: cart.usesPoints,
      quantidadeTotalPontosCliente: totals.points,
      quantidadeTotalPontosPossiveis: totals.earnedPoints,
      quantidadeTotalPontosSaldoPedido: totals.usablePoints,
      quantidadeTotalValorPontosSaldoPedido: totals.usablePointsValue.toFixed(2).replace('.', ','),

      prazoEntrega: slowest?.days ?? null,
      prazoMinimoEntrega: slowest?.from ?? '',
      prazoMaximoEntrega: slowest?.to ?? '',
      excecaoFreteGratis: !!offer?.hasFreeShippingException,
      entregaZuno: isExpress,
      elegivelEntregaZuno: !!express,
      textoExibicaoData: express && slowest ? `Chega até ${formatBrazilianDay(slowest.to).slice(0, 5)}` : '',
      retiraCD: !!store,
      filiaisRetiraCD: offer?.stores ?? [],
      dadosFrete: offer && {
        endereco: offer.address,
        dataAtual: formatTimestamp(),
        horarioDeCorte: offer.cutOff,
        entregas: options.filter(option => !option.isExpress).map(toFreightJson),
        opcaoDeEntregaZuno: express && toFreightJson(express),
      },
    },
  }
}

/**
 * Returns the freight of the option that the app shows beside the standard delivery: the alternative one or, without it,
 * the pickup in a store. Undefined if there is neither.
 */
function getOtherFreight(offer: DeliveryOffer) {
  // Searches the unfiltered offer, so mostraOpcaoZuno has no influence here. The alternative wins
  // even where stores offer a free pickup.
  const alternative = offer?.options.find(option => option.isAlternative)
  if (alternative) return alternative.value
  return offer?.stores.length ? 0 : undefined
}

/** Builds a delivery without dates, for a cart without a postal code or with one where nobody delivers. */
const createUndatedDelivery = (lines: CartLine[]): Delivery => ({
  title: 'Entrega Única',
  lines,
  value: 0,
  days: 0,
  from: '',
  to: '',
})

/**
 * Empty dates become undefined, which JSON leaves out, so an undated delivery sends just diasUteis
 * with 0.
 */
const toDatesJson = ({ days, from, to }: Delivery) => ({
  dataMinimaEntrega: from || undefined,
  dataMaximaEntrega: to || undefined,
  diasUteis: days,
})

/**
 * Serves both the chosen deliveries and those inside each delivery option. The instalment count
 * comes from the cart's saved freight, not from this delivery's, so the same warranty is split
 * equally in all of them.
 */
function toDeliveryJson(delivery: Delivery, cart: Cart) {
  // the price of a warranty is shown in as many instalments as the whole cart can have
  const installmentCount = getInterestFreeCount(calculateTotals(cart, cart.delivery.value).totalDeadline)
  return {
    ...toDatesJson(delivery),
    customerId: cart.customer,
    tituloEntrega: delivery.title,
    valorEntrega: delivery.value,
    itens: delivery.lines.map(line => toItemJson(line, installmentCount)),
  }
}

/**
 * Prices the cart as if this option were chosen: with products of 100 and no warranties or
 * discounts, a freight of 10 gives a total of 110. The last plan supplies valorMaximoParcela, or 0
 * if there are no plans.
 */
const toDeliveryOptionJson = (option: DeliveryOption, cart: Cart) => {
  const totals = calculateTotals(cart, option.value)
  return {
    tituloOpcao: option.title,
    valorOpcao: option.value,
    opcaoAlternativa: option.isAlternative,
    opcaoZuno: option.isExpress,
    valorTotalVistaOpcional: totals.total,
    valorTotalPrazoOpcional: totals.totalDeadline,
    valorMaximoParcela: getInstallmentPlans(totals).at(-1)?.value ?? 0,
    entregas: option.deliveries.map(delivery => toDeliveryJson(delivery, cart)),
  }
}

/**
 * Unlike toDatesJson, this sends days in Brazilian order and keeps an empty day as an empty
 * string.
 */
const toFreightJson = ({ title, value, deliveries }: DeliveryOption) => ({
  titulo: title,
  valor: value,
  entregas: deliveries.map(({ from, to }) => ({
    dataMinimaDaEntrega: formatBrazilianDay(from),
    dataMaximaDaEntrega: formatBrazilianDay(to),
  })),
})

/**
 * Turns '2031-04-09' into '09/04/2031'. The arrival text cuts this to its first five characters,
 * '09/04', so day and month must stay in front.
 */
const formatBrazilianDay = (day: string) => day.split('-').reverse().join('/')

/**
 * The count divides the warranty prices: 120 in 10 instalments shows 12. Don't hand this function
 * directly to map, which would pass the line's index as the count.
 */
export function toItemJson(line: CartLine, installmentCount = line.product.installmentCount) {
  const { product, quantity, warrantyId, priceCode } = line
  // A line with a price code whose offer is not exclusive is reported as expired through
  // bitExpiradoPpl. The non-null assertion on exclusivePrice below relies on isExclusive implying
  // that this price exists.
  const isExclusive = !!priceCode && getOffer(product, 1, priceCode).isExclusive
  // An oldPrice of 0 or null falls back to the current price. The general purchase limit is asked
  // for without the price code, as the code's own limit goes in estoquePermitidoVendaPpl.
  return {
    idProduct: product.code,
    idSku: product.sku,
    quantity,
    nameSku: product.name,
    model: product.reference,
    urlImage1: product.pictures[0],
    nameManufacturer: product.brand.name,
    categoryDescript: product.category.name,
    subcategoryDescript: product.subCategory.name,
    descricaoSetor: product.sector.name,
    precoAVista: line.cashPrice,
    precoAPrazo: line.price,
    listPrice: product.oldPrice || product.price,
    stock: product.stock,
    estoquePermitidoVenda: getPurchaseLimit({ product, priceCode: null }),
    idWarranty: warrantyId ?? 0,
    periodoGarantia: findWarranty(line)?.months ?? 0,
    garantias: product.warranties.map(warranty => ({
      idGarantia: warranty.id,
      periodo: warranty.months,
      descricaoGarantia: warranty.description,
      valorGarantia: warranty.price,
      valorGarantiaParcelado: toCents(warranty.price / installmentCount),
      selecionada: warranty.id === warrantyId,
    })),
    hashPpl: priceCode,
    precoPorLink: !!priceCode,
    bitExpiradoPpl: !!priceCode && !isExclusive,
    estoquePermitidoVendaPpl: isExclusive ? product.exclusivePrice!.purchaseLimit : 0,
    freteGratis: product.freeShippingText || null,
    isZunousDeliveryEligible: product.expressDelivery,
    excecaoFreteGratis: false,
    exibeMensagemDeFrete: !!product.isKit,
    mktplaceIn: product.seller && {
      idSeller: String(product.seller.id),
      companyName: product.seller.name,
      urlSeller: product.seller.slug,
    },
  }
}

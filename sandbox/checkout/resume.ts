import { Hono } from 'hono'
import { getInterestFreeCount, toCents } from '../catalogue/prices'
import { formatTimestamp } from '../clock'
import { getOffer } from '../product/offers'
import { type Cart, type CartLine, findCart, getPurchaseLimit } from './carts'
import {
  type Choice,
  type Delivery,
  type DeliveryOption,
  findDeliveryOptions,
  getChosenDelivery,
  saveChosenDelivery,
} from './deliveries'
import { calculateTotals, findWarranty, getInstallmentPlans, installmentsJson } from './totals'

interface ResumeRequest extends Choice {
  checkoutId: number
  cep: string
  calculaFrete: boolean
  codigoCliente: number
  mostraOpcaoZuno: boolean | null
}

/** A way to deliver that the service doesn't know must not pass for the ordinary one. */
const fields = [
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

/** The cart as the checkout's screens see it: counted, with its deliveries. */
export const resume = new Hono().post('/carrinho/produto/checkout/v2', async c => {
  const question: ResumeRequest = await c.req.json()
  const unknown = Object.keys(question).filter(field => !fields.includes(field))
  if (unknown.length) return c.json({ message: `Campos desconhecidos: ${unknown}` }, 400)
  const cart = findCart(question.checkoutId)
  if (!cart) return c.json({ message: 'Carrinho não encontrado' }, 404)
  return c.json({ results: await buildResume(cart, question) })
})

async function buildResume(cart: Cart, question: ResumeRequest) {
  const isAsked = question.calculaFrete && question.cep.length > 0
  const found = isAsked ? await findDeliveryOptions(cart, question.cep) : undefined
  const options = found?.options.filter(option => !option.isExpress || question.mostraOpcaoZuno) ?? []
  const express = options.find(option => option.isExpress)
  const alternative = options.find(option => option.isAlternative)
  // a billet is paid too late for the express delivery
  const salvaOpcaoZuno = question.salvaOpcaoZuno && cart.payment?.type !== 'B'
  const way = getChosenDelivery(found && { ...found, options }, { ...question, salvaOpcaoZuno })
  saveChosenDelivery(cart, question.cep, way)
  const { store, option: chosen, value, isExpress } = way
  const totals = calculateTotals(cart, value)
  const installments = installmentsJson(getInstallmentPlans(totals))
  // without a second way to deliver, the other choice is a store
  const otherValue = alternative ? alternative.value : found?.stores.length ? 0 : undefined
  const other = otherValue === undefined ? undefined : calculateTotals(cart, otherValue)
  const slowest = chosen?.deliveries.reduce((one, next) => (next.days > one.days ? next : one))
  const deliveries = chosen?.deliveries ?? (cart.lines.length ? [createUndatedDelivery(cart.lines)] : [])

  return {
    exibeModalGarantiaEstendida:
      cart.lines.some(line => line.product.warranties.length) && !cart.lines.some(line => line.warrantyId),
    permitePagamentoDoisCartoes: totals.totalDeadline >= 100,
    parcelas: installments,
    entregas: deliveries.map(delivery => deliveryJson(delivery, cart)),
    opcoesDeEntrega: options.map(option => optionJson(option, cart)),
    entregasDaOpcaoEscolhida: deliveries.map(delivery => ({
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
      freteNaoCalculado: !found,
      freteCliente: isAsked && !found ? -1 : value,
      subTotalVista: totals.products,
      subTotalPrazo: totals.productsDeadline,
      valorTotalGarantia: totals.warranties,
      valorCupomValePrazo: totals.coupon,
      valorTotalVista: totals.total,
      valorTotalPrazo: totals.totalDeadline,
      valorDesconto: toCents(totals.totalDeadline - totals.total),
      quantidadeMaximaParcelas: installments.length,
      valorParcelaQuantidadeMaxima: installments.at(-1)?.valorParcela ?? 0,

      opcaoAlternativaEscolhida: !store && !!chosen?.isAlternative,
      valorFreteOpcional: otherValue ?? 0,
      valorTotalVistaOpcional: other?.total ?? 0,
      valorTotalPrazoOpcional: other?.totalDeadline ?? 0,
      valorParcelaQuantidadeMaximaOpcional: other ? (getInstallmentPlans(other).at(-1)?.value ?? 0) : 0,

      bitUtilizaPontos: cart.usesPoints,
      quantidadeTotalPontosCliente: totals.points,
      quantidadeTotalPontosPossiveis: totals.earnedPoints,
      quantidadeTotalPontosSaldoPedido: totals.usablePoints,
      quantidadeTotalValorPontosSaldoPedido: totals.usablePointsValue.toFixed(2).replace('.', ','),

      prazoEntrega: slowest?.days ?? null,
      prazoMinimoEntrega: slowest?.from ?? '',
      prazoMaximoEntrega: slowest?.to ?? '',
      excecaoFreteGratis: !!found?.hasException,
      entregaZuno: isExpress,
      elegivelEntregaZuno: !!express,
      textoExibicaoData: express && slowest ? `Chega até ${formatBrazilianDay(slowest.to).slice(0, 5)}` : '',
      retiraCD: !!store,
      filiaisRetiraCD: found?.stores ?? [],
      dadosFrete: found && {
        endereco: found.address,
        dataAtual: formatTimestamp(),
        horarioDeCorte: found.cutOff,
        entregas: options.filter(option => !option.isExpress).map(freightJson),
        opcaoDeEntregaZuno: express && freightJson(express),
      },
    },
  }
}

const createUndatedDelivery = (lines: CartLine[]): Delivery => ({
  title: 'Entrega Única',
  lines,
  value: 0,
  days: 0,
  from: '',
  to: '',
})

const toDatesJson = ({ days, from, to }: Delivery) => ({
  dataMinimaEntrega: from || undefined,
  dataMaximaEntrega: to || undefined,
  diasUteis: days,
})

function deliveryJson(delivery: Delivery, cart: Cart) {
  // a warranty is paid in as many instalments as the whole cart
  const installmentCount = getInterestFreeCount(calculateTotals(cart, cart.delivery.value).totalDeadline)
  return {
    ...toDatesJson(delivery),
    customerId: cart.customer,
    tituloEntrega: delivery.title,
    valorEntrega: delivery.value,
    itens: delivery.lines.map(line => itemJson(line, installmentCount)),
  }
}

const optionJson = (option: DeliveryOption, cart: Cart) => {
  const totals = calculateTotals(cart, option.value)
  return {
    tituloOpcao: option.title,
    valorOpcao: option.value,
    opcaoAlternativa: option.isAlternative,
    opcaoZuno: option.isExpress,
    valorTotalVistaOpcional: totals.total,
    valorTotalPrazoOpcional: totals.totalDeadline,
    valorMaximoParcela: getInstallmentPlans(totals).at(-1)?.value ?? 0,
    entregas: option.deliveries.map(delivery => deliveryJson(delivery, cart)),
  }
}

const freightJson = ({ title, value, deliveries }: DeliveryOption) => ({
  titulo: title,
  valor: value,
  entregas: deliveries.map(({ from, to }) => ({
    dataMinimaDaEntrega: formatBrazilianDay(from),
    dataMaximaDaEntrega: formatBrazilianDay(to),
  })),
})

const formatBrazilianDay = (day: string) => day.split('-').reverse().join('/')

export function itemJson(line: CartLine, installmentCount = line.product.installmentCount) {
  const { product, quantity, warrantyId, priceCode } = line
  const isExclusive = !!priceCode && getOffer(product, 1, priceCode).isExclusive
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
    exibeMensagemDeFrete: product.freeShipping === 'regional',
    mktplaceIn: product.seller && {
      idSeller: String(product.seller.id),
      companyName: product.seller.name,
      urlSeller: product.seller.slug,
    },
  }
}

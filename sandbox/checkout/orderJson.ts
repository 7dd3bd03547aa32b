/*
 * Turns orders into the JSON that the app reads: a short entry for lists, and a detail that nests
 * payments, deliveries, items and tracking points. The detail is built from the order downwards,
 * and each delivery asks the helpers below for its address, seller, shipment and items. Status and
 * shipping fields come from the tracking points, which advance with the clock, so the same order
 * can give different JSON later.
 */
import { findBuyer } from '../client/buyers'
import { formatDay, formatDayAndTime } from '../clock'
import { stores } from '../freight/freight'
import { findPlace } from '../freight/places'
import type { CartLine } from './carts'
import type { Order, OrderDelivery } from './orders'
import type { PaidCard } from './payments'
import { getCurrentPoint, getTrackingPoints, hasPassed, toPointJson } from './tracking'

const paymentNames = { CC: 'Cartão de crédito', B: 'Boleto bancário', PX: 'PIX', CP: 'Vale', MA: 'Pedido manual' }
/**
 * A brand that isn't listed here gets an empty `bandeira`.
 */
const brandCodes: Record<string, string> = { HIPERCARD: 'HC', ELO: 'EL', VISA: 'VI', AMEX: 'AE', DINERS: 'DI', MASTERCARD: 'MC' }

/**
 * Returns the content of the QR code with which a customer picks up an order. Undefined if the order isn't picked up, or
 * wasn't bought in the app.
 */
export const getPickupLink = ({ id, deliveries, sale }: Order) =>
  deliveries.some(({ storeId }) => storeId) && !sale ? `https://www.torvale.sandbox/retira/${id}` : undefined

/**
 * The status is asked for without a delivery, whereas `toShipmentJson` passes one. In an order
 * with several deliveries, the two can therefore differ.
 */
export const toListedOrderJson = (order: Order) => ({
  codPedido: order.id,
  codCliente: order.customer,
  dataPedido: formatDay(order.date),
  total: order.total,
  pagamento: order.payment.type,
  statusPedido: getCurrentPoint(order).title,
  ponto: getCurrentPoint(order).code,
})

/** `futureColour` is the colour of the tracking points that the order hasn't reached yet. */
export const toOrderDetailJson = (order: Order, futureColour: string) => ({
  codPedido: order.id,
  codCliente: order.customer,
  dataPedido: formatDay(order.date),
  pagamentos: toPaymentsJson(order),
  enderecoEntrega: toAddressJson(order, order.deliveries[0]!),
  entregas: order.deliveries.map(delivery => toDeliveryJson(order, delivery, futureColour)),
  linkRetiraCD: getPickupLink(order) ?? null,
  possuiTicketAutoAtendimento: !!order.hasTicket,
  dadosVendedor: order.sale && {
    nomeVendedor: order.sale.seller,
    unidadeDeNegocio: order.sale.unit,
    canalDeVenda: order.sale.channel,
  },
  canalOrigem: order.sale ? 'LOJA' : 'MOB',
})

/** Returns an entry for each card that paid, or a single one if the order wasn't paid by card. */
function toPaymentsJson(order: Order) {
  // `state` decides whether the customer can still pay. The flags for showing a boleto or PIX
  // again, and the end of the PIX, are filled only while the order waits.
  const { payment, amounts, pix, state } = order
  const isUnpaid = state === 'waiting'
  // The empty object makes the map below run once for an order without cards. Its defaults then
  // apply: no brand, one installment, and the order's total as its value.
  const cards: Partial<PaidCard>[] = payment.cards.length ? payment.cards : [{}]
  // Only the installments and the brand differ between entries. The other amounts belong to the
  // whole order and are repeated, so they must not be summed over the entries. For example, an
  // order of 300 reais paid equally by two cards in two installments each gives two entries with
  // "75.00", both with the full subtotal. `trim` removes the space that an empty brand leaves
  // behind "PIX".
  return cards.map(({ brand = '', installments = 1, installmentValue = order.total }) => ({
    codPedido: order.id,
    nomeExibicaoFormaPagamento: [paymentNames[payment.type], brand].join(' ').trim(),
    formaPagamento: paymentNames[payment.type],
    descricaoFormaPagamento: paymentNames[payment.type],
    type: payment.type,
    installmentQuantity: installments,
    installmentValue: installmentValue.toFixed(2),
    subTotal: amounts.products,
    frete: amounts.freight,
    garantiaEstendida: amounts.warranties,
    desconto: amounts.discount,
    valorVoucherCupom: amounts.voucher,
    bandeira: brandCodes[brand] ?? '',
    reimprimirBoleto: isUnpaid && payment.type === 'B',
    reimprimirPix: isUnpaid && payment.type === 'PX',
    dataVencimentoPix: isUnpaid && pix ? formatDayAndTime(pix.ends) : '',
  }))
}

/** Returns the customer's address or, if the delivery is picked up, that of the store. */
export function toAddressJson({ customer, zipCode, address }: Order, { storeId }: OrderDelivery) {
  // The person is the customer in both cases, also when the address is that of a store. An unknown
  // customer gives empty strings.
  const { name = '', document = '' } = findBuyer(customer) ?? {}
  const person = { nomeRazaoSocial: name, cpfCnpj: document }
  // A home delivery has `storeId` null, which matches no store, and goes on to the customer's
  // address.
  const store = stores.find(({ id }) => id === storeId)
  if (store) {
    return {
      endereco: store.street,
      numero: store.number,
      bairro: store.neighborhood,
      cidade: store.city,
      estado: store.state,
      cep: store.zipCode,
      complemento: '',
      ...person,
    }
  }
  // if the customer had no address with this postal code, only its street and city are known
  const place = findPlace(zipCode)
  // The order's own address wins over the place, field by field. `??` replaces only null and
  // undefined, so an empty string in that address stays empty. Number and complement have no
  // second source.
  return {
    endereco: address?.logradouro ?? place?.logradouro ?? '',
    numero: address?.numero ?? '',
    bairro: address?.bairro ?? place?.bairro ?? '',
    cidade: address?.cidade ?? place?.localidade ?? '',
    estado: address?.estado ?? place?.uf ?? '',
    cep: zipCode,
    complemento: address?.complemento ?? '',
    ...person,
  }
}

function toDeliveryJson(order: Order, delivery: OrderDelivery, futureColour: string) {
  // Undefined for a home delivery. The name and opening hours are then null, and `retiraCD` is
  // false.
  const store = stores.find(({ id }) => id === delivery.storeId)
  const seller = toSellerJson(delivery)
  // `to` is yyyy-MM-dd, and reversing its parts gives the form shown to the customer: 2030-01-05
  // becomes 05/01/2030. `retiraTransferencia` has three values: null if the order has no `sale`,
  // otherwise false for a delivery with a store and true for one without.
  return {
    codPedido: order.id,
    idEntrega: delivery.id,
    ...toAddressJson(order, delivery),
    tipoPessoa: findBuyer(order.customer)?.type,
    quantidadeItens: delivery.lines.reduce((sum, { quantity }) => sum + quantity, 0),
    dataEntregaPrometida: delivery.to.split('-').reverse().join('/'),
    trocaDevolucao: !!delivery.isExchange,
    valorTrocaDevolucao: delivery.isExchange ? order.total : 0,
    nomeEstabelecimento: store?.name ?? null,
    horarioFuncionamentoSegundaSexta: store ? '08:00 às 18:00' : null,
    horarioFuncionamentoSabado: store ? '08:00 às 13:00' : null,
    retiraCD: !!store,
    retiraTransferencia: order.sale ? !store : null,
    compradoNaLoja: !!order.sale,
    objeto: toShipmentJson(order, delivery),
    itens: delivery.lines.map(line => toItemJson(order, delivery, line)),
    tracking: getTrackingPoints(order, delivery).map(point => toPointJson(order, delivery, point, futureColour)),
    mktplaceIn: seller,
    entregaMktplace: !!seller,
    entregaZuno: delivery.isExpress,
    prazoMinimoEntrega: delivery.from,
    prazoMaximoEntrega: delivery.to,
    dataMaximaEntrega: delivery.to,
    textoExibicaoData: '',
    nomeEstabelecimentoSaida: 'Torvale Centro de Distribuição',
    qtdDiasUteis: delivery.days,
  }
}

/** Returns the seller that delivers these products. Null if the store delivers them itself. */
export function toSellerJson({ lines }: Pick<OrderDelivery, 'lines'>) {
  // Only the first line is looked at, which is enough where deliveries are grouped by seller. A
  // delivery without lines gives null. `toItemJson` wraps a single product in a list to ask the
  // same about one item.
  const seller = lines[0]?.product.seller
  return seller ? { idSeller: String(seller.id), companyName: seller.name, urlSeller: seller.slug } : null
}

export function toShipmentJson(order: Order, delivery: OrderDelivery) {
  const { code, date } = getCurrentPoint(order, delivery)
  // Decides on both the tracking number and the carrier's link, so they appear together. Until
  // then the number is null, but the link is an empty string.
  const isShipped = hasPassed(order, delivery, 'ETR')
  const isFromSeller = !!toSellerJson(delivery)
  // Derived from the ids alone, so each call gives the same number without storing it: delivery 7
  // of order 1234 becomes TV701234BR.
  const tracking = `TV${delivery.id}0${order.id}BR`
  return {
    numeroObjetoTracking: isShipped ? tracking : null,
    idEntrega: delivery.id,
    codPedido: order.id,
    // here a delivered order has another code than in its tracking points
    ponto: code === 'ENT' ? 'I4' : code,
    dataStatus: formatDayAndTime(date!),
    nfNumero: hasPassed(order, delivery, 'NFS') ? String(order.id).slice(-6) : null,
    nfSerie: 1,
    nomeTransportadora: isFromSeller ? 'Rápido Serrano Transportes' : 'Correios',
    linkNfe: isFromSeller ? `https://www.torvale.sandbox/notas/${delivery.id}.pdf` : null,
    linkTransportadora: isShipped ? `https://rastreio.sandbox/${tracking}` : '',
    isCorreio: !isFromSeller,
  }
}

export function toItemJson(order: Order, delivery: OrderDelivery, { product, quantity, price, warrantyId }: CartLine) {
  // Undefined if the line has no warranty. `garantia` is then left out of the serialized JSON, and
  // the warranty total is 0.
  const warranty = product.warranties.find(({ id }) => id === warrantyId)
  // `preco` and `valorGarantia` are for one unit, while the totals count all units: a warranty of
  // 50 on 3 units gives 150. Rounding to cents removes floating-point remainders, such as 1.1 * 3
  // = 3.3000000000000003, which becomes 3.3.
  return {
    codPedido: order.id,
    idEntrega: delivery.id,
    nomeProduto: product.name,
    referencia: product.reference,
    codNovo: String(product.code),
    quantidade: quantity,
    // as in the subtotal, because what a customer saves by paying in cash is part of the discount
    preco: price,
    total: Math.round(price * quantity * 100) / 100,
    prazoEntrega: String(delivery.days),
    prazoMinimoEntrega: delivery.from,
    prazoMaximoEntrega: delivery.to,
    dataMaximaEntrega: delivery.to,
    foto: product.pictures[0] ?? '',
    codProduto: product.code,
    valorTotalGarantia: warranty ? warranty.price * quantity : 0,
    garantia: warranty && {
      idGarantia: warranty.id,
      produtoId: product.code,
      descricaoGarantia: warranty.description,
      periodo: warranty.months,
      valorGarantia: warranty.price,
      valorGarantiaParcelado: warranty.installmentPrice,
      selecionada: true,
    },
    mktplaceIn: toSellerJson({ lines: [{ product }] as CartLine[] }),
  }
}

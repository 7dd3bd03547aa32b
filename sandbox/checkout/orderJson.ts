import { findBuyer } from '../client/buyers'
import { formatDay, formatDayAndTime } from '../clock'
import { stores } from '../freight/freight'
import { findPlace } from '../freight/places'
import type { CartLine } from './carts'
import type { Order, OrderDelivery } from './orders'
import type { PaidCard } from './payments'
import { currentPoint, getTrackingPoints, hasPassed, pointJson } from './tracking'

const names = { CC: 'Cartão de crédito', B: 'Boleto bancário', PX: 'PIX', CP: 'Vale', MA: 'Pedido manual' }
const brandCodes: Record<string, string> = { HIPERCARD: 'HC', ELO: 'EL', VISA: 'VI', AMEX: 'AE', DINERS: 'DI', MASTERCARD: 'MC' }

export const pickupLink = ({ id, deliveries, sale }: Order) =>
  deliveries.some(({ storeId }) => storeId) && !sale ? `https://www.torvale.sandbox/retira/${id}` : undefined

export const listedJson = (order: Order) => ({
  codPedido: order.id,
  codCliente: order.customer,
  dataPedido: formatDay(order.date),
  total: order.total,
  pagamento: order.payment.type,
  statusPedido: currentPoint(order).title,
  ponto: currentPoint(order).code,
})

/** `unreached` is the colour of the points that lie ahead. */
export const detailJson = (order: Order, unreached: string) => ({
  codPedido: order.id,
  codCliente: order.customer,
  dataPedido: formatDay(order.date),
  pagamentos: paymentsJson(order),
  enderecoEntrega: toAddressJson(order, order.deliveries[0]!),
  entregas: order.deliveries.map(delivery => deliveryJson(order, delivery, unreached)),
  linkRetiraCD: pickupLink(order) ?? null,
  possuiTicketAutoAtendimento: !!order.hasTicket,
  dadosVendedor: order.sale && {
    nomeVendedor: order.sale.seller,
    unidadeDeNegocio: order.sale.unit,
    canalDeVenda: order.sale.channel,
  },
  canalOrigem: order.sale ? 'LOJA' : 'MOB',
})

function paymentsJson(order: Order) {
  const { payment, amounts, pix, state } = order
  const isOpen = state === 'waiting'
  const paid: Partial<PaidCard>[] = payment.cards.length ? payment.cards : [{}]
  return paid.map(({ brand = '', installments = 1, installmentValue = order.total }) => ({
    codPedido: order.id,
    nomeExibicaoFormaPagamento: [names[payment.type], brand].join(' ').trim(),
    formaPagamento: names[payment.type],
    descricaoFormaPagamento: names[payment.type],
    type: payment.type,
    installmentQuantity: installments,
    installmentValue: installmentValue.toFixed(2),
    subTotal: amounts.products,
    frete: amounts.freight,
    garantiaEstendida: amounts.warranties,
    desconto: amounts.discount,
    valorVoucherCupom: amounts.voucher,
    bandeira: brandCodes[brand] ?? '',
    reimprimirBoleto: isOpen && payment.type === 'B',
    reimprimirPix: isOpen && payment.type === 'PX',
    dataVencimentoPix: isOpen && pix ? formatDayAndTime(pix.ends) : '',
  }))
}

/** Where a delivery goes, or where it waits. */
export function toAddressJson({ customer, zipCode }: Order, { storeId }: OrderDelivery) {
  const { name = '', document = '', addresses = [] } = findBuyer(customer) ?? {}
  const person = { nomeRazaoSocial: name, cpfCnpj: document }
  const store = stores.find(({ id }) => id === storeId)
  if (store) {
    const { street, number, neighborhood, city, state } = store
    const place = { endereco: street, numero: number, bairro: neighborhood, cidade: city, estado: state }
    return { ...place, cep: store.zipCode, complemento: '', ...person }
  }
  const home = addresses.find(({ cep }) => cep === zipCode)
  const place = findPlace(zipCode)
  return {
    endereco: home?.logradouro ?? place?.logradouro ?? '',
    numero: home?.numero ?? '',
    bairro: home?.bairro ?? place?.bairro ?? '',
    cidade: home?.cidade ?? place?.localidade ?? '',
    estado: home?.estado ?? place?.uf ?? '',
    cep: zipCode,
    complemento: home?.complemento ?? '',
    ...person,
  }
}

function deliveryJson(order: Order, delivery: OrderDelivery, unreached: string) {
  const store = stores.find(({ id }) => id === delivery.storeId)
  const seller = toSellerJson(delivery)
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
    objeto: shipmentJson(order, delivery),
    itens: delivery.lines.map(line => itemJson(order, delivery, line)),
    tracking: getTrackingPoints(order, delivery).map(point => pointJson(order, delivery, point, unreached)),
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

/** Another shop's own delivery. */
export function toSellerJson({ lines }: Pick<OrderDelivery, 'lines'>) {
  const seller = lines[0]?.product.seller
  return seller ? { idSeller: String(seller.id), companyName: seller.name, urlSeller: seller.slug } : null
}

export function shipmentJson(order: Order, delivery: OrderDelivery) {
  const { code, at } = currentPoint(order, delivery)
  const isShipped = hasPassed(order, delivery, 'ETR')
  const isForeign = !!toSellerJson(delivery)
  const tracking = `TV${delivery.id}0${order.id}BR`
  return {
    numeroObjetoTracking: isShipped ? tracking : null,
    idEntrega: delivery.id,
    codPedido: order.id,
    ponto: code === 'ENT' ? 'I4' : code,
    dataStatus: formatDayAndTime(at!),
    nfNumero: hasPassed(order, delivery, 'NFS') ? String(order.id).slice(-6) : null,
    nfSerie: 1,
    nomeTransportadora: isForeign ? 'Rápido Serrano Transportes' : 'Correios',
    linkNfe: isForeign ? `https://www.torvale.sandbox/notas/${delivery.id}.pdf` : null,
    linkTransportadora: isShipped ? `https://rastreio.sandbox/${tracking}` : '',
    isCorreio: !isForeign,
  }
}

export function itemJson(order: Order, delivery: OrderDelivery, { product, quantity, cashPrice, warrantyId }: CartLine) {
  const warranty = product.warranties.find(({ id }) => id === warrantyId)
  return {
    codPedido: order.id,
    idEntrega: delivery.id,
    nomeProduto: product.name,
    referencia: product.reference,
    codNovo: String(product.code),
    quantidade: quantity,
    preco: cashPrice,
    total: Math.round(cashPrice * quantity * 100) / 100,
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

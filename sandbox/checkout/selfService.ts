/*
 * Serves the app's self-service for an existing order, from help questions to the invoice XML.
 * Each route first looks up its order and answers 404 if there is none; the invoice route also
 * passes the delivery and customer from its path to the lookup. The question tree is the same for
 * all orders, so the order number there merely has to exist. The ticket route is the one that
 * changes an order.
 */
import { Hono } from 'hono'
import { accepted, refused } from '../client/outcomes'
import { toAddressJson, toItemJson, toSellerJson, toShipmentJson } from './orderJson'
import { orders } from './orders'
import { findDelivery, hasOwnInvoice } from './pastOrders'
import { getQuestionsBelow } from './serviceTree'
import { hasPassed } from './tracking'

/**
 * Created once and shared by the routes, so it must not be modified.
 */
const notFound = refused('Pedido não encontrado')
/** Most addresses of this service don't contain the customer, so it finds an order by its number alone. */
const findOrderById = (id: string) => orders.find(order => order.id === Number(id))

/** What the app needs to help a customer with an order: the questions, the deliveries, the address and the invoice. */
export const selfService = new Hono()
  .get('/pedidos/:order/arvore-de-atendimentos', c =>
    findOrderById(c.req.param('order')) ? c.json(getQuestionsBelow(null)) : c.json(notFound, 404),
  )

  .get('/pedidos/:order/arvore-de-atendimentos/:parent/filhos', c =>
    findOrderById(c.req.param('order')) ? c.json(getQuestionsBelow(Number(c.req.param('parent')))) : c.json(notFound, 404),
  )

  .get('/pedidos/:order/entregas', c => {
    // An id that is not a number becomes NaN, which equals no order's id, and so ends in the 404
    // too.
    const order = findOrderById(c.req.param('order'))
    if (!order) return c.json(notFound, 404)
    const { page = '1', rpp = '10' } = c.req.query()
    // Pages count from 1: page 2 with 10 per page starts at index 10.
    const start = (Number(page) - 1) * Number(rpp)
    // Slices before mapping, so just the requested page is converted. A page past the end gives an
    // empty list, not an error.
    const results = order.deliveries.slice(start, start + Number(rpp)).map(delivery => {
      const { linkNfe, nomeTransportadora } = toShipmentJson(order, delivery)
      return {
        ...{ idEntrega: delivery.id, linkNfe, nomeTransportadora },
        nfDisponivel: hasPassed(order, delivery, 'NFS'),
        entregaMktplace: !!toSellerJson(delivery),
        itens: delivery.lines.map(line => ({
          ...toItemJson(order, delivery, line),
          assistenciaTecnica: line.product.warranties.length > 0,
        })),
      }
    })
    return c.json({ results })
  })

  .get('/pedidos/:order/endereco-entrega', c => {
    const order = findOrderById(c.req.param('order'))
    if (!order) return c.json(notFound, 404)
    const informacoesAdicionais = order.address?.informacoesAdicionais ?? ''
    // The address is built from the first delivery, so the order must have at least one. The extra
    // information follows the spread and therefore wins over a field of the same name.
    return c.json({ results: { ...toAddressJson(order, order.deliveries[0]!), informacoesAdicionais } })
  })

  .get('/pedido/:order/estorno-pagamentos', c => {
    const order = findOrderById(c.req.param('order'))
    // Any payment type other than 'CC' reports true.
    return order ? c.json({ reembolsoEmContaCorrente: order.payment.type !== 'CC' }) : c.json(notFound, 404)
  })

  .get('/pedido/:order/entrega/:delivery/cliente/:customer/notafiscal-xml', c => {
    const { order, delivery } = findDelivery(c.req.param())
    // An unknown order, an unknown delivery and a delivery without its own invoice all get the
    // same answer.
    if (!order || !delivery || !hasOwnInvoice(order, delivery)) return c.json(notFound, 404)
    const xml = `<?xml version="1.0" encoding="UTF-8"?><nfeProc><pedido>${order.id}</pedido><entrega>${delivery.id}</entrega></nfeProc>`
    return c.body(xml, 200, { 'Content-Type': 'application/xml' })
  })

  .patch('/pedidos/:order/tickets', c => {
    const order = findOrderById(c.req.param('order'))
    if (!order) return c.json(notFound, 404)
    // Updates the shared order object in place, so later requests see it. Anything but exactly
    // 'true', even a missing parameter, clears the flag.
    order.hasTicket = c.req.query('possuiTicket') === 'true'
    return c.json(accepted())
  })

import { Hono } from 'hono'
import { findBuyer } from '../client/buyers'
import { accepted, refused } from '../client/outcomes'
import { itemJson, shipmentJson, toAddressJson, toSellerJson } from './orderJson'
import { findOrder, orders } from './orders'
import { getQuestionsBelow } from './serviceTree'
import { hasPassed } from './tracking'

const notFound = refused('Pedido não encontrado')
const orderNamed = (id: string) => orders.find(order => order.id === Number(id))

/** Help with an order, up to the ticket. Most addresses name no customer. */
export const selfService = new Hono()
  .get('/pedidos/:order/arvore-de-atendimentos', c =>
    orderNamed(c.req.param('order')) ? c.json(getQuestionsBelow(null)) : c.json(notFound, 404),
  )

  .get('/pedidos/:order/arvore-de-atendimentos/:parent/filhos', c =>
    orderNamed(c.req.param('order')) ? c.json(getQuestionsBelow(Number(c.req.param('parent')))) : c.json(notFound, 404),
  )

  .get('/pedidos/:order/entregas', c => {
    const order = orderNamed(c.req.param('order'))
    if (!order) return c.json(notFound, 404)
    const { page = '1', rpp = '10' } = c.req.query()
    const start = (Number(page) - 1) * Number(rpp)
    const results = order.deliveries.slice(start, start + Number(rpp)).map(delivery => {
      const { linkNfe, nomeTransportadora } = shipmentJson(order, delivery)
      return {
        ...{ idEntrega: delivery.id, linkNfe, nomeTransportadora },
        nfDisponivel: hasPassed(order, delivery, 'NFS'),
        entregaMktplace: !!toSellerJson(delivery),
        itens: delivery.lines.map(line => ({
          ...itemJson(order, delivery, line),
          assistenciaTecnica: line.product.warranties.length > 0,
        })),
      }
    })
    return c.json({ results })
  })

  .get('/pedidos/:order/endereco-entrega', c => {
    const order = orderNamed(c.req.param('order'))
    if (!order) return c.json(notFound, 404)
    const home = findBuyer(order.customer)?.addresses.find(({ cep }) => cep === order.zipCode)
    const informacoesAdicionais = home?.informacoesAdicionais ?? ''
    return c.json({ results: { ...toAddressJson(order, order.deliveries[0]!), informacoesAdicionais } })
  })

  .get('/pedido/:order/estorno-pagamentos', c => {
    const order = orderNamed(c.req.param('order'))
    return order ? c.json({ reembolsoEmContaCorrente: order.payment.type !== 'CC' }) : c.json(notFound, 404)
  })

  .get('/pedido/:order/entrega/:delivery/cliente/:customer/notafiscal-xml', c => {
    const { order: id, delivery: code, customer } = c.req.param()
    const order = findOrder(id, customer)
    const delivery = order?.deliveries.find(({ id }) => id === Number(code))
    if (!order || !delivery || toSellerJson(delivery) || !hasPassed(order, delivery, 'NFS')) return c.json(notFound, 404)
    const xml = `<?xml version="1.0" encoding="UTF-8"?><nfeProc><pedido>${order.id}</pedido><entrega>${delivery.id}</entrega></nfeProc>`
    return c.body(xml, 200, { 'Content-Type': 'application/xml' })
  })

  .patch('/pedidos/:order/tickets', c => {
    const order = orderNamed(c.req.param('order'))
    if (!order) return c.json(notFound, 404)
    order.hasTicket = c.req.query('possuiTicket') === 'true'
    return c.json(accepted())
  })

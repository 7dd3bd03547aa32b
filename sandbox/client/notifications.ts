/*
 * Keeps notifications inside the customer objects, so the routes read and change the same lists
 * that the sample data fills. Loading the module first adds older, already read entries to
 * customer 1001. The routes then list, add, mark as read and delete. Changes stay in memory and
 * end with the process.
 */
import { Hono } from 'hono'
import { orders } from '../checkout/orders'
import { customers, findCustomer } from './customers'
import { createNotification } from './people'

const notFound = { message: 'Aviso não encontrado' }

const ana = findCustomer(1001)!
/**
 * The messages below need a paid order of customer 1001. Without one, `find` returns undefined and
 * destructuring it stops the module from loading, since `!` only silences the type checker.
 */
const { id: order } = orders.find(({ customer, state }) => customer === 1001 && state === 'paid')!

/** Old notifications, one for each page that a notification can open. */
ana.notifications.push(
  ...[
    { title: 'Pedido a caminho', message: `Oba! O seu pedido ${order} saiu para entrega.` },
    { title: `Avalie o seu pedido ${order}, clique aqui`, message: 'Clique aqui e conte o que achou dos produtos.' },
    { title: 'Nota fiscal', message: `A nota do pedido ${order} está em https://www.torvale.sandbox/notas/${order}` },
    { title: 'Agendamento Online', message: 'Seu atendimento com o especialista foi agendado.' },
    { title: 'Retire na loja', message: 'Mostre este código no balcão.', imgProduct: '/pictures/1001-1.svg' },
    { title: 'Semana da oficina', message: 'Veja todas as ofertas no site.', link: 'https://www.torvale.sandbox/ofertas' },
  ].map((fields, index) => createNotification(ana, 50 + index, { ...fields, readed: true })),
)

/**
 * The prefix `recado-` keeps these ids apart from the `aviso-` ids of `createNotification`, which
 * has its own counter.
 */
let lastId = 0

/** The notifications of customers. They belong to the auxiliary service. */
export const notifications = new Hono()
  .get('/notifications/user/:code', c => c.json(findCustomer(Number(c.req.param('code')))?.notifications ?? []))

  .post('/notifications', async c => {
    const { codCli, title, message, idProduct = '', imgProduct = '' } = await c.req.json()
    const customer = findCustomer(Number(codCli))
    if (!customer || !title) return c.json({ message: 'Aviso inválido' }, 400)
    const createdAt = new Date().toISOString()
    const _id = `recado-${++lastId}`
    // New entries go to the front because the list runs from newest to oldest: customer 1001
    // starts with entries 0, 3 and 40 days old, then 50 to 55.
    customer.notifications.unshift({
      _id,
      codCli: String(codCli),
      title,
      message,
      idProduct,
      imgProduct,
      readed: false,
      createdAt,
    })
    return c.json({ message: 'ok' })
  })

  .put('/notifications/:code/:id', c => {
    const { code, id } = c.req.param()
    const notification = findCustomer(Number(code))?.notifications.find(({ _id }) => _id === id)
    if (!notification) return c.json(notFound, 404)
    notification.readed = true
    return c.json({ message: 'ok' })
  })

  .delete('/notifications/all/:code', c => {
    const customer = findCustomer(Number(c.req.param('code')))
    if (!customer) return c.json(notFound, 404)
    customer.notifications = []
    return c.json({ message: 'ok' })
  })

  .delete('/notifications/:id', c => {
    const id = c.req.param('id')
    // The path has no customer code, so the owner is found by the id. This needs ids that are
    // unique across customers, hence counters shared by all of them.
    const customer = customers.find(({ notifications }) => notifications.some(({ _id }) => _id === id))
    if (!customer) return c.json(notFound, 404)
    customer.notifications = customer.notifications.filter(({ _id }) => _id !== id)
    return c.json({ message: 'ok' })
  })

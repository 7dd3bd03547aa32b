/*
 * Offers a list of professions and saves one answer per customer. An answer needs an order of that
 * customer, and rewards points once it is saved.
 */
import { Hono } from 'hono'
import { findOrder } from '../checkout/orders'
import { rewardPoints } from '../checkout/points'
import { findCustomer } from './customers'
import { accepted, refused } from './outcomes'

const REWARD_POINTS = 10

/**
 * Ids follow the position, starting at 1: "Marceneiro" is 7. Inserting a name in the middle would
 * shift the ids after it.
 */
const professions = ['Eletricista', 'Encanador', 'Mecânico', 'Pedreiro', 'Pintor', 'Serralheiro', 'Marceneiro', 'Jardineiro'].map(
  (profissao, index) => ({ id: index + 1, profissao }),
)

/** Saves a customer's profession, which earns points. The app asks for it after each order until the customer has answered. */
export const profession = new Hono()
  .get('/profissoes', c => c.json(accepted(professions)))

  .post('/cliente/profissao', async c => {
    const { codCliente, codPedido, idProfissao, profissao } = await c.req.json()
    const customer = findCustomer(codCliente)
    const typedText = String(profissao ?? '').trim()
    // Typed text wins over a chosen id and gets the id 0, which no listed profession has. Text of
    // only spaces counts as empty.
    const newProfession = typedText ? { id: 0, profissao: typedText } : professions.find(({ id }) => id === idProfissao)
    if (!customer || !findOrder(codPedido, codCliente)) return c.json(refused('Pedido não encontrado'))
    // This also ensures that the points are earned only once.
    if (customer.record.profissao) return c.json(refused('Você já informou sua profissão.'))
    if (!newProfession) return c.json(refused('Profissão inválida'))
    customer.record.profissao = newProfession
    rewardPoints(codCliente, REWARD_POINTS, 'Cadastro da profissão')
    return c.json(accepted(undefined, 'Profissão cadastrada com sucesso'))
  })

import { Hono } from 'hono'
import { findOrder } from '../checkout/orders'
import { rewardPoints } from '../checkout/points'
import { findCustomer } from './customers'
import { accepted, refused } from './outcomes'

const REWARD = 10

const professions = ['Eletricista', 'Encanador', 'Mecânico', 'Pedreiro', 'Pintor', 'Serralheiro', 'Marceneiro', 'Jardineiro'].map(
  (profissao, i) => ({ id: i + 1, profissao }),
)

/** What a customer lives on: asked once after an order, and rewarded with points. */
export const profession = new Hono()
  .get('/profissoes', c => c.json(accepted(professions)))

  .post('/cliente/profissao', async c => {
    const { codCliente, codPedido, idProfissao, profissao } = await c.req.json()
    const customer = findCustomer(codCliente)
    const typed = String(profissao ?? '').trim()
    const chosen = typed ? { id: 0, profissao: typed } : professions.find(({ id }) => id === idProfissao)
    if (!customer || !findOrder(codPedido, codCliente)) return c.json(refused('Pedido não encontrado'))
    if (customer.record.profissao) return c.json(refused('Você já informou sua profissão.'))
    if (!chosen) return c.json(refused('Profissão inválida'))
    customer.record.profissao = chosen
    rewardPoints(codCliente, REWARD, 'Cadastro da profissão')
    return c.json(accepted(undefined, 'Profissão cadastrada com sucesso'))
  })

import { Hono } from 'hono'
import { findCardBrand, hasCheckDigit, hasExpired } from '../checkout/cardChecks'
import { findBuyer } from './buyers'
import { decrypt, encrypt } from './cipher'
import { type Card, findCustomer } from './customers'
import { accepted, refused } from './outcomes'

const noCustomer = refused('Cliente não encontrado')

let lastCard = 900

/** Cards filed under a company's own code. Nobody signs in with that, so no list of saved cards ever shows them. */
const companyCards = new Map<number, Card[]>()

/** The checkout service's part of the saved cards. All but a card's id travels enciphered, the customer's code too. */
export const cards = new Hono()
  .post('/mkt/ccx', async c => {
    const { codCliente } = await c.req.json()
    const customer = findCustomer(Number(decrypt(codCliente)))
    if (!customer) return c.json({ results: null })
    const results = customer.cards.map(({ id, ...card }) => {
      const values = Object.entries({ codCliente: String(customer.record.codCliente), ...card })
      return { id, ...Object.fromEntries(values.map(([key, value]) => [key, encrypt(value)])) }
    })
    return c.json({ results })
  })

  .post('/mkt/ccx/remove', async c => {
    const { codCliente, numCartao } = await c.req.json()
    const customer = findCustomer(Number(decrypt(codCliente)))
    const at = customer?.cards.findIndex(({ numeroCartao }) => numeroCartao === decrypt(numCartao)) ?? -1
    if (!customer || at < 0) return c.json(refused('Cartão não encontrado'))
    customer.cards.splice(at, 1)
    return c.json(accepted(undefined, 'Cartão removido com sucesso'))
  })

  .post('/mkt', async c => {
    const values = Object.entries(await c.req.json()).map(([key, value]) => [key, decrypt(value) ?? ''])
    const { codCliente, ...record }: Record<string, string> = Object.fromEntries(values)
    const code = Number(codCliente)
    if (!findBuyer(code)) return c.json(noCustomer)
    const numeroCartao = record.numeroCartao?.replace(/\s/g, '') ?? ''
    const { code: bandeiraCartao = '', paymentId } = findCardBrand(numeroCartao)
    if (!hasCheckDigit(numeroCartao)) return c.json(refused('Número do cartão inválido'))
    if (!paymentId) return c.json(refused('Bandeira não autorizada'))
    if (hasExpired(`${record.mesCartao}/${record.anoCartao}`)) return c.json(refused('Cartão vencido'))

    const known = findCustomer(code)?.cards ?? companyCards.get(code) ?? []
    if (known.some(card => card.numeroCartao === numeroCartao)) return c.json(refused('Cartão já cadastrado'))
    const { mesCartao = '', anoCartao = '', nomeCartao = '', documentoCartao = '', telefoneCartao = '' } = record
    const holder = { mesCartao, anoCartao, nomeCartao, documentoCartao, telefoneCartao }
    known.push({ id: ++lastCard, bandeiraCartao, ...looks[bandeiraCartao]!, numeroCartao, ...holder })
    if (!findCustomer(code)) companyCards.set(code, known)
    return c.json(accepted())
  })

const looks: Record<string, Pick<Card, 'bandeiraClass' | 'slugCartao'>> = {
  VISA: { bandeiraClass: 'visa', slugCartao: 'Visa' },
  MASTERCARD: { bandeiraClass: 'masterC', slugCartao: 'Master Card' },
  AMEX: { bandeiraClass: 'american', slugCartao: 'American Express' },
  ELO: { bandeiraClass: 'elo', slugCartao: 'Elo' },
  HIPERCARD: { bandeiraClass: 'hiper', slugCartao: 'Hipercard' },
  DINERS: { bandeiraClass: 'diners', slugCartao: 'Diners Club' },
}

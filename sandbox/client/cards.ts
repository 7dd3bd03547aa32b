/*
 * Lists, removes and saves payment cards, with encrypted values in the requests and in the list
 * that is returned. Saving decrypts each field, checks the buyer, the number, the brand and the
 * expiry date, and then adds the card to the customer's own list or, for a company's code, to
 * `companyCards`. Listing and removing work only on the customer's own list.
 */
import { Hono } from 'hono'
import { findCardBrand, hasCheckDigit, hasExpired } from '../checkout/cardChecks'
import { findBuyer } from './buyers'
import { decrypt, encrypt } from './cipher'
import { type Card, findCustomer } from './customers'
import { accepted, refused } from './outcomes'

const noCustomer = refused('Cliente não encontrado')

let lastCard = 900

/**
 * The cards that were saved for a customer's company, by the company's code. Nobody signs in with this code, so the list
 * of saved cards never shows them.
 */
const companyCards = new Map<number, Card[]>()

/** The saved cards. They belong to the checkout service. All values are encrypted except the id of a card. */
export const cards = new Hono()
  .post('/mkt/ccx', async c => {
    const { codCliente } = await c.req.json()
    // If the code can't be decrypted, `Number` gives NaN, which matches no customer.
    const customer = findCustomer(Number(decrypt(codCliente)))
    if (!customer) return c.json({ results: null })
    const results = customer.cards.map(({ id, ...card }) => {
      // `encrypt` takes text, so the numeric code is converted first. The card's other fields are
      // text already.
      const values = Object.entries({ codCliente: String(customer.record.codCliente), ...card })
      return { id, ...Object.fromEntries(values.map(([key, value]) => [key, encrypt(value)])) }
    })
    return c.json({ results })
  })

  .post('/mkt/ccx/remove', async c => {
    const { codCliente, numCartao } = await c.req.json()
    const customer = findCustomer(Number(decrypt(codCliente)))
    // The decrypted numbers are compared. The fallback of -1 covers an unknown customer, for whom
    // there is no list to search.
    const index = customer?.cards.findIndex(({ numeroCartao }) => numeroCartao === decrypt(numCartao)) ?? -1
    if (!customer || index < 0) return c.json(refused('Cartão não encontrado'))
    customer.cards.splice(index, 1)
    return c.json(accepted(undefined, 'Cartão removido com sucesso'))
  })

  .post('/mkt', async c => {
    const values = Object.entries(await c.req.json()).map(([key, value]) => [key, decrypt(value) ?? ''])
    const { codCliente, ...record }: Record<string, string> = Object.fromEntries(values)
    const code = Number(codCliente)
    if (!findBuyer(code)) return c.json(noCustomer)
    // Spaces are dropped before the checks and before storing, so "12 34" and "1234" count as the
    // same card.
    const numeroCartao = record.numeroCartao?.replace(/\s/g, '') ?? ''
    const { code: bandeiraCartao = '', paymentId } = findCardBrand(numeroCartao)
    if (!hasCheckDigit(numeroCartao)) return c.json(refused('Número do cartão inválido'))
    if (!paymentId) return c.json(refused('Bandeira não autorizada'))
    if (hasExpired(`${record.mesCartao}/${record.anoCartao}`)) return c.json(refused('Cartão vencido'))

    // For a company's first card this is a new array that nothing else refers to yet. The `set`
    // below keeps it, while a customer's array is changed in place.
    const savedCards = findCustomer(code)?.cards ?? companyCards.get(code) ?? []
    if (savedCards.some(card => card.numeroCartao === numeroCartao)) return c.json(refused('Cartão já cadastrado'))
    // Missing fields become empty text, because `encrypt` would throw on undefined when the cards
    // are listed.
    const { mesCartao = '', anoCartao = '', nomeCartao = '', documentoCartao = '', telefoneCartao = '' } = record
    const holder = { mesCartao, anoCartao, nomeCartao, documentoCartao, telefoneCartao }
    savedCards.push({ id: ++lastCard, bandeiraCartao, ...brandNames[bandeiraCartao]!, numeroCartao, ...holder })
    if (!findCustomer(code)) companyCards.set(code, savedCards)
    return c.json(accepted())
  })

/**
 * The keys are the brand codes from `findCardBrand`. A brand that can be paid with needs an entry
 * here, or its cards are saved without a class and a slug.
 */
const brandNames: Record<string, Pick<Card, 'bandeiraClass' | 'slugCartao'>> = {
  VISA: { bandeiraClass: 'visa', slugCartao: 'Visa' },
  MASTERCARD: { bandeiraClass: 'masterC', slugCartao: 'Master Card' },
  AMEX: { bandeiraClass: 'american', slugCartao: 'American Express' },
  ELO: { bandeiraClass: 'elo', slugCartao: 'Elo' },
  HIPERCARD: { bandeiraClass: 'hiper', slugCartao: 'Hipercard' },
  DINERS: { bandeiraClass: 'diners', slugCartao: 'Diners Club' },
}

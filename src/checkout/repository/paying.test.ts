/*
 * Checks what a customer can fetch to pay for an order, and how invoice data are saved, by calling
 * the repositories against the sandbox services. Each payment test places its own order first and
 * passes its number to the charge calls. The billet log and the customer's record live in the
 * sandbox, so the tests also look there for effects that the replies don't show.
 */
import { describe, expect, test, vi } from 'vitest'
import { ana, createCheckoutWithPayment, drill } from '#/checkout/controllers/fixtures'
import { finishOrder } from '#/checkout/controllers/operations/order'
import { billetLog } from '#sandbox/aux/billetLogs'
import { findCustomer } from '#sandbox/client/customers'
import { environment } from '#sandbox/environment'
import { sandbox } from '#sandbox/index'
import * as CheckoutRepository from './CheckoutRepository'
import { createPix, generateBillet, getBoleto, getBoletoMarketplace, getPix } from './charges'

const customer = ana.idClient

/**
 * Goes through the whole checkout, so that the order number is one that the services know. Without
 * an order in the result, `order!` throws and the test stops here.
 */
async function placedOrder() {
  const [, order] = await finishOrder(await createCheckoutWithPayment(drill), ana)
  return order!.orderId
}

describe('to pay an order, the customer gets', () => {
  test('a PIX charge, which is created once and then found', async () => {
    const order = await placedOrder()
    expect(await getPix(order)).toBeNull()
    const charge = await createPix(customer, order)
    expect(charge).toMatchObject({ qrCode: expect.any(String), dataValidade: expect.stringContaining(' ') })
    expect(await getPix(order)).toEqual(charge)
  })

  test('a billet as data and as a PDF file, and the log contains both requests without the access code', async () => {
    const order = await placedOrder()
    expect(await generateBillet(customer, order)).toEqual([expect.stringMatching(/^(033|237)$/), expect.any(Object)])
    const file = await getBoleto(customer, order)
    expect(new TextDecoder().decode(file).slice(0, 5)).toBe('%PDF-')
    // One entry comes from `generateBillet` and one from `getBoleto`. The log is shared between
    // tests, hence the filter by order. Waiting also matters for the next check: an empty log
    // would pass it without proving anything.
    await vi.waitFor(() => expect(billetLog.filter(({ pedido }) => pedido === order)).toHaveLength(2))
    expect(JSON.stringify(billetLog)).not.toContain(environment.BILLET_ACCESS_CODE)
  })

  test('no billet if the service fails, and the log says so', async () => {
    const order = await placedOrder()
    sandbox.drop('billet.sandbox')
    expect(await generateBillet(customer, order)).toEqual([])
    expect(await getBoleto(customer, order)).toBeUndefined()
    await vi.waitFor(() => expect(billetLog.slice(-2)).toMatchObject([{ retorno: false }, { retorno: false }]))
  })

  test('no billet of another company before it exists, which isn’t a failure', async () => {
    // An object without `results` means "not yet", whereas `getBoleto` above gives undefined for a
    // failure.
    const answer = await getBoletoMarketplace(customer, await placedOrder())
    expect(answer).toBeDefined()
    expect(answer).not.toHaveProperty('results')
  })
})

test('invoice data are saved, or refused with a reason', async () => {
  const invoice = {
    nameNF: 'Ana',
    documentNF: '52998224725',
    dddNF: '11',
    phoneNF: '987654321',
    ruralProducerNF: false,
    ieNF: '123',
  }
  expect(await CheckoutRepository.cadNfe(customer, invoice)).toMatchObject({ isDone: true })
  expect(findCustomer(customer)!.record.notaFiscal).toMatchObject({ nome: 'Ana', inscricaoEstadual: '123' })
  // Only the document changes here: `cadNfe` adds the other fields from the record saved above, so
  // the refusal is due to "1".
  expect(await CheckoutRepository.cadNfe(customer, { documentNF: '1' })).toMatchObject({
    isDone: false,
    fault: 'Nome ou CPF inválido',
  })
})

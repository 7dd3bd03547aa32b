/*
 * Checks what the analytics and crash reporters send, by reading the records that the sandbox
 * service has received. The reporters only queue their records, so a test first calls them and
 * then sends the queue through `sendAndGetRecords`. The received records are shared by all tests
 * and emptied before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { receivedRecords } from '#sandbox/analytics/records'
import { CrashLyticsManager } from './CrashLyticsManager'
import { InsiderEvents } from './InsiderEvents'
import { MixpanelManager } from './MixpanelManager'

vi.mock('#/core/settings', async original => ({ ...(await original<object>()), isAndroid: true }))

beforeEach(() => {
  // Empties the array in place, because the sandbox holds the same array.
  receivedRecords.length = 0
})

/** Sends the queue and returns the records that the service has received, oldest first. */
async function sendAndGetRecords(count: number) {
  MixpanelManager.flush()
  // Waits for the exact count, so a surplus record that has arrived by then fails the test too.
  await vi.waitFor(() => expect(receivedRecords).toHaveLength(count))
  // The newest record comes first in the sandbox's list, so the order is turned round.
  return receivedRecords.map(({ record }) => record).toReversed()
}

test('queued records are sent in one request', async () => {
  const send = vi.spyOn(globalThis, 'fetch')
  for (const event of ['view_cart', 'update_cart', 'AddToCart']) MixpanelManager.track(event, { Quantidade: 1 })
  // Tracking only starts the timer of 3000 ms, so no request has gone out yet.
  expect(send).not.toHaveBeenCalled()
  expect((await sendAndGetRecords(3)).map(({ event }) => event)).toEqual(['view_cart', 'update_cart', 'AddToCart'])
  expect(send).toHaveBeenCalledOnce()
})

test('events contain the customer until the sign-out', async () => {
  MixpanelManager.identifyCustomer(7, 'F')
  MixpanelManager.track('in')
  MixpanelManager.forgetCustomer()
  MixpanelManager.track('out')
  const [inside, outside] = await sendAndGetRecords(2)
  expect(inside).toMatchObject({ properties: { distinct_id: '7', 'Tipo Pessoa': 'F' } })
  expect(outside).not.toMatchObject({ properties: { distinct_id: '7' } })
})

test('a crash report contains no address with its query, where some services take their secret key', async () => {
  const error = new Error('GET https://search.sandbox/busca?secretKey=abc&terms=x failed')
  // The stack repeats the address, here with a position straight after the query.
  error.stack = `${error} at https://search.sandbox/busca?secretKey=abc:1:2`
  CrashLyticsManager.recordError(error, undefined, { message: 'Erro (https://search.sandbox/?secretKey=abc)' })
  const [report] = await sendAndGetRecords(1)
  // Searches the whole report as text, so the key is found in whichever field it might remain.
  expect(JSON.stringify(report)).not.toContain('abc')
  expect(report).toMatchObject({
    error: 'Error: GET https://search.sandbox/busca failed',
    custom: 'Erro (https://search.sandbox/)',
  })
})

test('the choice of channels is sent only for a signed-in customer, one record for each channel', async () => {
  // This choice comes before the customer is known and must add no record. The four expected
  // records are one from `identifyCustomer`, which is skipped below, and three from the second
  // choice.
  InsiderEvents.setOptIn(true, true, true)
  InsiderEvents.identifyCustomer(7, 'ana@torvale.sandbox')
  InsiderEvents.setOptIn(true, false, true)
  const [, ...optIns] = await sendAndGetRecords(4)
  expect(optIns.map(({ channel, value }) => [channel, value])).toEqual([
    ['push', 'false'],
    ['sms', 'true'],
    ['email', 'true'],
  ])
})

test('an order reports only products with all their data', async () => {
  const drill = { id: '1', name: 'Furadeira', image: '/1.svg', price: 10 }
  // Only the first of the five products is complete. An empty id, name or image, or a price of 0,
  // each leaves one out, so a single record remains.
  InsiderEvents.buy('900', [drill, { ...drill, id: '' }, { ...drill, name: '' }, { ...drill, image: '' }, { ...drill, price: 0 }])
  expect(await sendAndGetRecords(1)).toMatchObject([
    { event: 'itemPurchased', order: '900', product: { id: '1', currency: 'brl' } },
  ])
})

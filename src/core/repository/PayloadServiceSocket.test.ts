/*
 * Runs the payment channel over real sockets against a local HTTP server, on which the sandbox's
 * `acceptPaymentStatus` handles the WebSocket upgrades. A test sends messages with
 * `sendPaymentStatus` and polls the channel's `messages` until they have arrived. The tests share
 * one server, so each uses customer numbers of its own.
 */
import { createServer, type Server } from 'node:http'
import type { AddressInfo, Socket } from 'node:net'
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { Environment } from '#/core/settings'
import { CrashLyticsManager } from '#/platform/CrashLyticsManager'
import { acceptPaymentStatus, sendPaymentStatus } from '#sandbox/paymentStatus'
import { PayloadServiceSocket } from './PayloadServiceSocket'

let server: Server
/**
 * Kept so that a test can cut connections from the server's side, which the channel must treat as
 * a break, unlike its own `disconnect`.
 */
const connections = new Set<Socket>()
const openChannels: PayloadServiceSocket[] = []

beforeAll(async () => {
  vi.stubGlobal('WebSocket', WebSocket)
  server = createServer().on('upgrade', acceptPaymentStatus)
  server.on('connection', connection => connections.add(connection))
  // Port 0 lets the system pick a free port, which is known only once the server listens.
  await new Promise<void>(resolve => server.listen(0, resolve))
  const { port } = server.address() as AddressInfo
  vi.spyOn(Environment, 'urlBaseSocket', 'get').mockReturnValue(
    `ws://localhost:${port}/services/wss/payment-status.sandbox/socket`,
  )
})

afterEach(async () => {
  for (const channel of openChannels.splice(0)) await channel.disconnect()
})

afterAll(() => server.close())

function openChannel(customer: number) {
  const channel = new PayloadServiceSocket(customer)
  openChannels.push(channel)
  return { channel, getStatuses: () => channel.messages.value.map(message => message.paymentStatus) }
}

const payment = (status: string) => ({ codigo: 1, tipo: 'pagamento', data: { payments: [{ paymentType: 'CC', status }] } })

test('customers receive only messages about their own payments, also after they have reopened the channel', async () => {
  const [ana, rui] = [openChannel(1), openChannel(2)]
  void ana.channel.connect()
  // The second call must reuse the first one's client. Two subscriptions would deliver 'ATIVO'
  // twice.
  void ana.channel.connect()
  await rui.channel.connect()
  sendPaymentStatus(1, payment('ATIVO'))
  await vi.waitFor(() => expect(ana.getStatuses()).toEqual(['ATIVO']))

  await ana.channel.disconnect()
  // Sent while Ana's channel is closed, so it has to arrive after `connect`, without a second
  // 'ATIVO'.
  sendPaymentStatus(1, payment('APROVADO'))
  void ana.channel.connect()
  await vi.waitFor(() => expect(ana.getStatuses()).toEqual(['ATIVO', 'APROVADO']))
  expect(rui.getStatuses()).toEqual([])
})

test('a message that can’t be parsed is reported, and the next one still arrives', async () => {
  const { channel, getStatuses } = openChannel(3)
  const recordError = vi.spyOn(CrashLyticsManager, 'recordError')
  // A text isn't a record, so `parsePaymentMessage` reports it and returns undefined.
  sendPaymentStatus(3, 'no payment' as unknown as object)
  sendPaymentStatus(3, payment('APROVADO'))
  await channel.connect()
  await vi.waitFor(() => expect(getStatuses()).toEqual(['APROVADO']))
  expect(recordError).toHaveBeenCalledOnce()
})

test('if the connection breaks, the channel reconnects and gets the messages sent meanwhile', async () => {
  const { channel, getStatuses } = openChannel(4)
  await channel.connect()
  sendPaymentStatus(4, payment('ATIVO'))
  await vi.waitFor(() => expect(getStatuses()).toEqual(['ATIVO']))

  // Must come before the break, so that the timer for reconnecting is a fake one. Sockets and
  // `setImmediate` stay real.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  for (const connection of connections) connection.destroy()
  // wait until the channel has set the timer for its next try
  while (!vi.getTimerCount()) await new Promise(setImmediate)
  sendPaymentStatus(4, payment('APROVADO'))
  // Starts the next try at once instead of after the 5 s of `reconnectDelay`.
  vi.runOnlyPendingTimers()
  vi.useRealTimers()
  await vi.waitFor(() => expect(getStatuses()).toEqual(['ATIVO', 'APROVADO']))
  expect(channel.connectionCount.value).toBe(2)
})

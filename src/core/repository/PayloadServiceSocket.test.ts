import { createServer, type Server } from 'node:http'
import type { AddressInfo, Socket } from 'node:net'
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { Environment } from '#/core/settings'
import { CrashLyticsManager } from '#/platform/CrashLyticsManager'
import { acceptPaymentStatus, sendPaymentStatus } from '#sandbox/paymentStatus'
import { PayloadServiceSocket } from './PayloadServiceSocket'

let server: Server
const lines = new Set<Socket>()
const opened: PayloadServiceSocket[] = []

beforeAll(async () => {
  vi.stubGlobal('WebSocket', WebSocket)
  server = createServer().on('upgrade', acceptPaymentStatus)
  server.on('connection', line => lines.add(line))
  await new Promise<void>(resolve => server.listen(0, resolve))
  const { port } = server.address() as AddressInfo
  vi.spyOn(Environment, 'urlBaseSocket', 'get').mockReturnValue(
    `ws://localhost:${port}/services/wss/payment-status.sandbox/socket`,
  )
})

afterEach(async () => {
  for (const channel of opened.splice(0)) await channel.disconnect()
})

afterAll(() => server.close())

function channelOf(customer: number) {
  const channel = new PayloadServiceSocket(customer)
  opened.push(channel)
  return { channel, heard: () => channel.messages.value.map(message => message.paymentStatus) }
}

const payment = (status: string) => ({ codigo: 1, tipo: 'pagamento', data: { payments: [{ paymentType: 'CC', status }] } })

test('each customer hears of their own payments only, also after the channel was closed and opened again', async () => {
  const [ana, rui] = [channelOf(1), channelOf(2)]
  void ana.channel.connect()
  void ana.channel.connect()
  await rui.channel.connect()
  sendPaymentStatus(1, payment('ATIVO'))
  await vi.waitFor(() => expect(ana.heard()).toEqual(['ATIVO']))

  await ana.channel.disconnect()
  sendPaymentStatus(1, payment('APROVADO'))
  void ana.channel.connect()
  await vi.waitFor(() => expect(ana.heard()).toEqual(['ATIVO', 'APROVADO']))
  expect(rui.heard()).toEqual([])
})

test('what does not decode is left out and reported', async () => {
  const { channel, heard } = channelOf(3)
  const recordError = vi.spyOn(CrashLyticsManager, 'recordError')
  sendPaymentStatus(3, 'no payment' as unknown as object)
  sendPaymentStatus(3, payment('APROVADO'))
  await channel.connect()
  await vi.waitFor(() => expect(heard()).toEqual(['APROVADO']))
  expect(recordError).toHaveBeenCalledOnce()
})

test('a line that breaks is taken up again, and nothing said meanwhile is lost', async () => {
  const { channel, heard } = channelOf(4)
  await channel.connect()
  sendPaymentStatus(4, payment('ATIVO'))
  await vi.waitFor(() => expect(heard()).toEqual(['ATIVO']))

  vi.useFakeTimers({ toFake: ['setTimeout'] })
  for (const line of lines) line.destroy()
  // it waits a while before it tries again
  while (!vi.getTimerCount()) await new Promise(setImmediate)
  sendPaymentStatus(4, payment('APROVADO'))
  vi.runOnlyPendingTimers()
  vi.useRealTimers()
  await vi.waitFor(() => expect(heard()).toEqual(['ATIVO', 'APROVADO']))
  expect(channel.openings.value).toBe(2)
})

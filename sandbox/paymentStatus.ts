import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { type WebSocket, WebSocketServer } from 'ws'
import { environment } from './environment'

// The service that sends the status of payments over a WebSocket. It only knows the part of STOMP that the app uses:
// a client connects, subscribes and receives messages.

const topic = '/subs/chain/messages'
const heartbeatInterval = 10_000

const path = '/services/wss/payment-status.sandbox/socket'

const server = new WebSocketServer({ noServer: true })
const listeners = new Map<WebSocket, { codCliente: string; subscription: string }>()
/** Messages for customers who aren't connected, by customer code. They get them as soon as they subscribe. */
const undeliveredPayloads = new Map<string, object[]>()

/** Sends the status of an order's payments to its customer only: `{ codigo, tipo, data: { payments: [...] } }`. */
export function sendPaymentStatus(codCliente: number, payload: object) {
  const customer = String(codCliente)
  const customerListeners = [...listeners].filter(([, listener]) => listener.codCliente === customer)
  for (const [socket, { subscription }] of customerListeners) sendPayload(socket, subscription, payload)
  if (!customerListeners.length) undeliveredPayloads.set(customer, [...(undeliveredPayloads.get(customer) ?? []), payload])
}

/** Handles the "upgrade" event of an HTTP server: accepts the app's WebSocket, and closes any other connection. */
export function acceptPaymentStatus(request: IncomingMessage, socket: Duplex, head: Buffer) {
  if (request.url !== path) return socket.destroy()
  server.handleUpgrade(request, socket, head, handleConnection)
}

function handleConnection(socket: WebSocket) {
  let codCliente = ''
  const heartbeat = setInterval(() => socket.send('\n'), heartbeatInterval)
  // An invalid frame closes the connection. Without this listener it would also end the server
  socket.on('error', () => {})
  socket.on('close', () => {
    clearInterval(heartbeat)
    listeners.delete(socket)
  })

  socket.on('message', data => {
    const { command, headers } = parseFrame(String(data))
    if (headers.receipt) sendFrame(socket, 'RECEIPT', { 'receipt-id': headers.receipt })
    if (command === 'CONNECT') {
      if (headers.Authorization !== `Bearer ${environment.BEARER_TOKEN}` || !headers.codCliente) {
        sendFrame(socket, 'ERROR', { message: 'Wrong token or no customer' })
        return socket.close()
      }
      codCliente = headers.codCliente
      sendFrame(socket, 'CONNECTED', { version: '1.2', 'heart-beat': `${heartbeatInterval},${heartbeatInterval}` })
    }
    const isSubscription = command === 'SUBSCRIBE' && headers.destination === topic
    if (isSubscription && codCliente) {
      const subscription = headers.id ?? ''
      listeners.set(socket, { codCliente, subscription })
      for (const payload of undeliveredPayloads.get(codCliente) ?? []) sendPayload(socket, subscription, payload)
      undeliveredPayloads.delete(codCliente)
    }
    if (command === 'UNSUBSCRIBE' || command === 'DISCONNECT') listeners.delete(socket)
  })
}

let lastId = 0

function sendPayload(socket: WebSocket, subscription: string, payload: object) {
  sendFrame(socket, 'MESSAGE', { destination: topic, subscription, 'message-id': String(++lastId) }, JSON.stringify(payload))
}

function sendFrame(socket: WebSocket, command: string, headers: Record<string, string>, body = '') {
  const lines = Object.entries(headers).map(([name, value]) => `${name}:${value}`)
  socket.send(`${[command, ...lines].join('\n')}\n\n${body}\0`)
}

function parseFrame(frame: string) {
  const [command = '', ...lines] = frame.split('\n\n')[0]!.trimStart().split(/\r?\n/)
  const headers: Record<string, string | undefined> = Object.fromEntries(
    lines.map(line => [line.slice(0, line.indexOf(':')), line.slice(line.indexOf(':') + 1)]),
  )
  return { command, headers }
}

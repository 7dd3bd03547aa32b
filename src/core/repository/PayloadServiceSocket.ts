import type { Client } from '@stomp/stompjs'
import { ValueNotifier } from '#/core/ChangeNotifier'
import { PayloadStatusWebSocketModel } from '#/core/models/PayloadStatusWebSocketModel'
import { isRecord } from '#/core/models/read'
import { Environment } from '#/core/settings'
import { CrashLyticsManager } from '#/platform/CrashLyticsManager'
import { resolveSocketAddress } from '#/platform/httpClient'

const reconnectDelay = 5000

/** Receives the service's messages about a customer's payments. If the connection breaks, it reconnects until `disconnect()`. */
export class PayloadServiceSocket {
  /** All messages so far, the oldest first. */
  readonly messages = new ValueNotifier<PayloadStatusWebSocketModel[]>([])
  /** Increases with each connection. Earlier messages may be missing, so then ask the service for the payments' status. */
  readonly connectionCount = new ValueNotifier(0)
  #shouldBeOpen = false
  /** Resolves to undefined if the library that contains `Client` can't be loaded. */
  #clientPromise: Promise<Client | undefined> | undefined

  constructor(readonly customer: number) {}

  connect = async () => {
    this.#shouldBeOpen = true
    this.#clientPromise ??= this.#createClient().catch(() => this.#connectLater())
    const client = await this.#clientPromise
    // `disconnect` may have been called while the client's library was loading
    if (this.#shouldBeOpen) client?.activate()
  }

  disconnect = async () => {
    this.#shouldBeOpen = false
    const client = await this.#clientPromise
    await client?.deactivate()
  }

  async #createClient() {
    const { Client } = await import('@stomp/stompjs')
    const client = new Client({
      brokerURL: resolveSocketAddress(Environment.urlBaseSocket),
      connectHeaders: { Authorization: `Bearer ${Environment.bearerToken}`, codCliente: String(this.customer) },
      heartbeatIncoming: 10_000,
      heartbeatOutgoing: 10_000,
      reconnectDelay,
      onConnect: () => {
        client.subscribe('/subs/chain/messages', ({ body }) => this.#addMessage(body))
        this.connectionCount.value++ // its listeners then ask the service what they have missed
      },
    })
    return client
  }

  /** Calls `connect` again after a while, because the library that contains `Client` couldn't be loaded. */
  #connectLater() {
    this.#clientPromise = undefined // so that `connect` creates a new client
    setTimeout(() => {
      if (this.#shouldBeOpen) void this.connect()
    }, reconnectDelay)
    return undefined // there is no client yet
  }

  #addMessage(body: string) {
    const message = parsePaymentMessage(body)
    if (message) this.messages.value = [...this.messages.value, message]
  }
}

/** Returns undefined if the message can't be parsed. It never throws, so that the next messages still arrive. */
function parsePaymentMessage(body: string) {
  try {
    const json = JSON.parse(body)
    if (!isRecord(json)) throw new TypeError('No payment status')
    return PayloadStatusWebSocketModel.fromJson(json)
  } catch (error) {
    CrashLyticsManager.recordError(error)
    return undefined
  }
}

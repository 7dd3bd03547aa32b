import type { Client } from '@stomp/stompjs'
import { ValueNotifier } from '#/core/ChangeNotifier'
import { PayloadStatusWebSocketModel } from '#/core/models/PayloadStatusWebSocketModel'
import { isRecord } from '#/core/models/read'
import { Environment } from '#/core/settings'
import { CrashLyticsManager } from '#/platform/CrashLyticsManager'
import { socketAddress } from '#/platform/httpClient'

const reconnectDelay = 5000

/** The channel that tells a customer how the payments of an order stand. It comes back by itself until `disconnect`. */
export class PayloadServiceSocket {
  /** Every message so far, oldest first. */
  readonly messages = new ValueNotifier<PayloadStatusWebSocketModel[]>([])
  /** How often it has come up: what was told in between may be lost. */
  readonly openings = new ValueNotifier(0)
  #isWanted = false
  #client: Promise<Client | undefined> | undefined

  constructor(readonly customer: number) {}

  connect = async () => {
    this.#isWanted = true
    this.#client ??= this.#create()
    const client = await this.#client
    if (this.#isWanted) client?.activate()
  }

  disconnect = async () => {
    this.#isWanted = false
    await (await this.#client)?.deactivate()
  }

  async #create() {
    try {
      const { Client } = await import('@stomp/stompjs')
      const client = new Client({
        brokerURL: socketAddress(Environment.urlBaseSocket),
        connectHeaders: { Authorization: `Bearer ${Environment.bearerToken}`, codCliente: String(this.customer) },
        heartbeatIncoming: 10_000,
        heartbeatOutgoing: 10_000,
        reconnectDelay,
        onConnect: () => {
          client.subscribe('/subs/chain/messages', ({ body }) => this.#receive(body))
          this.openings.value++
        },
      })
      return client
    } catch {
      // without a connection its code can't be fetched either
      this.#client = undefined
      setTimeout(() => this.#isWanted && this.connect(), reconnectDelay)
    }
  }

  #receive(body: string) {
    const message = readMessage(body)
    if (message) this.messages.value = [...this.messages.value, message]
  }
}

/** None when the text doesn't decode: the channel goes on without it. */
function readMessage(body: string) {
  try {
    const json = JSON.parse(body)
    if (!isRecord(json)) throw new TypeError('No payment status')
    return PayloadStatusWebSocketModel.fromJson(json)
  } catch (error) {
    CrashLyticsManager.recordError(error)
    return undefined
  }
}

import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { runWhenIdle } from './runWhenIdle'

type Service = 'events' | 'engagement' | 'commerce' | 'crashes'

/** Milliseconds that the first record in a queue waits for others. */
const sendDelay = 3000
const queues = new Map<Service, object[]>()
let timer: ReturnType<typeof setTimeout> | undefined

/** Queues a record for an outside service. The queue is sent when the phone is idle. If that fails, its records are lost. */
export function queueRecord(service: Service, record: object) {
  const queue = queues.get(service) ?? []
  queues.set(service, [...queue, { time: new Date().toISOString(), ...record }])
  // records that are queued while the timer runs are sent together with the first one
  timer ??= setTimeout(() => runWhenIdle(sendQueuedRecords), sendDelay)
}

/** Sends all queued analytics records and crash reports now, even if the customer is leaving the app. */
export function sendQueuedRecords() {
  clearTimeout(timer)
  timer = undefined
  // The outside services must not get the app's token. With `keepalive`, a request outlives the page, but may only have 64 kB. So
  // it is set only if the customer has left the app.
  const options = { token: 'none', keepalive: document.hidden } as const
  for (const [service, records] of queues) {
    // if this fails, the records are lost: the app can do without them
    void post(Environment.urlAnalytics, `/${service}`, records, options).catch(() => undefined)
  }
  queues.clear()
}

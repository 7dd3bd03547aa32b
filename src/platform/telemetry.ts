import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { runWhenIdle } from './runWhenIdle'

type Service = 'events' | 'engagement' | 'commerce' | 'crashes'

/** Milliseconds in which records are collected. */
const sendDelay = 3000
const queues = new Map<Service, object[]>()
let timer: ReturnType<typeof setTimeout> | undefined

/**
 * Queues a record for an outside service. All records of a service are sent together once the phone is idle, so that they never
 * slow down a start, a scroll or a tap. If that fails, they are lost without a notice.
 */
export function queueRecord(service: Service, record: object) {
  queues.set(service, [...(queues.get(service) ?? []), { time: new Date().toISOString(), ...record }])
  timer ??= setTimeout(() => runWhenIdle(sendQueuedRecords), sendDelay)
}

/** Sends all queued records now. The requests finish even if the customer is leaving the app. */
export function sendQueuedRecords() {
  clearTimeout(timer)
  timer = undefined
  for (const [service, records] of queues)
    void post(Environment.urlAnalytics, `/${service}`, records, { token: 'none', keepalive: document.hidden }).catch(
      () => undefined,
    )
  queues.clear()
}

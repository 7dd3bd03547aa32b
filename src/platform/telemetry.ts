import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { whenIdle } from './whenIdle'

type Service = 'events' | 'engagement' | 'commerce' | 'crashes'

const sendDelay = 3000
const queues = new Map<Service, object[]>()
let timer: ReturnType<typeof setTimeout> | undefined

/**
 * Tells an outside service something. Nobody waits for it, and a failure is nobody's business.
 * Records gather until the phone has nothing better to do, so that none costs a start, a scroll or a tap.
 */
export function queueRecord(service: Service, record: object) {
  queues.set(service, [...(queues.get(service) ?? []), { time: new Date().toISOString(), ...record }])
  timer ??= setTimeout(() => whenIdle(sendQueuedRecords), sendDelay)
}

/** Sends at once what has gathered, also while the app is being left. */
export function sendQueuedRecords() {
  clearTimeout(timer)
  timer = undefined
  for (const [service, records] of queues)
    void post(Environment.urlAnalytics, `/${service}`, records, { token: 'none', keepalive: document.hidden }).catch(
      () => undefined,
    )
  queues.clear()
}

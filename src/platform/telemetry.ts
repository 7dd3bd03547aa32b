import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { whenIdle } from './whenIdle'

type Service = 'events' | 'engagement' | 'commerce' | 'crashes'

const patience = 3000
const waiting = new Map<Service, object[]>()
let timer: ReturnType<typeof setTimeout> | undefined

/**
 * Tells an outside service something. Nobody waits for it, and a failure is nobody's business.
 * Records gather until the phone has nothing better to do, so that none costs a start, a scroll or a tap.
 */
export function tell(service: Service, record: object) {
  waiting.set(service, [...(waiting.get(service) ?? []), { time: new Date().toISOString(), ...record }])
  timer ??= setTimeout(() => whenIdle(send), patience)
}

/** Sends at once what has gathered, also while the app is being left. */
export function send() {
  clearTimeout(timer)
  timer = undefined
  for (const [service, records] of waiting)
    void post(Environment.urlAnalytics, `/${service}`, records, { token: 'none', isLeaving: document.hidden }).catch(
      () => undefined,
    )
  waiting.clear()
}

import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'

/** Tells an outside service something. Nobody waits for it, and a failure is nobody's business. */
export function tell(service: 'events' | 'engagement' | 'commerce' | 'crashes', record: object) {
  void post(Environment.urlAnalytics, `/${service}`, record, { token: 'none' }).catch(() => undefined)
}

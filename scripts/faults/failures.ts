import type { Route } from 'playwright-core'

/** The ways in which a request can fail. In the last three, the service has carried it out, but the app can't read that. */
export const failures = {
  'never arrives': (route: Route) => route.abort('connectionfailed'),

  'status 500': (route: Route) => route.fulfill({ status: 500, body: 'Internal Server Error' }),

  async 'answer lost'(route: Route) {
    await route.fetch()
    await route.abort('connectionreset')
  },

  async 'broken body'(route: Route) {
    const response = await route.fetch()
    const body = await response.text()
    await route.fulfill({ response, body: body.slice(0, body.length / 2) })
  },

  async 'wrong types'(route: Route) {
    const response = await route.fetch()
    const body = await response.text()
    await route.fulfill({ response, body: isJson(body) ? JSON.stringify(changeTypes(JSON.parse(body))) : body })
  },
}

export type Failure = keyof typeof failures

/** Replaces each value by one of another type that can't be converted back. Lists and objects keep their structure. */
function changeTypes(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(changeTypes)
  if (value && typeof value === 'object')
    return Object.fromEntries(Object.entries(value).map(([key, field]) => [key, changeTypes(field)]))
  return typeof value === 'string' ? {} : '?'
}

function isJson(text: string) {
  try {
    JSON.parse(text)
    return true
  } catch {
    return false
  }
}

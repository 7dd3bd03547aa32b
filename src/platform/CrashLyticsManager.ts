import { isAndroid } from '#/core/settings'
import { queueRecord } from './telemetry'

export const CrashLyticsManager = {
  /** Reports an error to the crash service, which accepts only Android's. It never throws. */
  recordError(error: unknown, stack?: string, { message = '' } = {}) {
    if (!isAndroid) return
    const text = error instanceof Error ? `${error.name}: ${error.message}` : String(error)
    queueRecord('crashes', {
      error: removeQueries(text),
      stack: removeQueries(stack ?? (error as Error | undefined)?.stack ?? ''),
      custom: removeQueries(message) || undefined,
    })
  },
}

/** Removes the query from every address in a text, because some services take their secret key there. */
const removeQueries = (text: string) => text.replace(/(\w+:\/\/[^\s?]+)\?[^\s)]*/g, '$1')

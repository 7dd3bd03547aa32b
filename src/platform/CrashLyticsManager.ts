import { isAndroid } from '#/core/settings'
import { queueRecord } from './telemetry'

export const CrashLyticsManager = {
  /** Never fails to its caller. The reporter takes Android's errors only. */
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

/** Some services take their secret in the query of an address. */
const removeQueries = (text: string) => text.replace(/(\w+:\/\/[^\s?]+)\?[^\s)]*/g, '$1')

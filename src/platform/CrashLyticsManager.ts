import { isAndroid } from '#/core/settings'
import { queueRecord } from './telemetry'

export const CrashLyticsManager = {
  /** Never throws. */
  recordError(error: unknown, stack?: string, { message = '' } = {}) {
    // the crash service accepts reports only from Android phones
    if (!isAndroid) return
    const description = error instanceof Error ? `${error.name}: ${error.message}` : String(error)
    const stackTrace = stack ?? (error as Error | undefined)?.stack ?? ''
    queueRecord('crashes', {
      error: removeAddressQueries(description),
      stack: removeAddressQueries(stackTrace),
      custom: removeAddressQueries(message) || undefined,
    })
  },
}

/** Queries may contain a secret key, so "https://a.example/busca?key=1" becomes "https://a.example/busca". */
const removeAddressQueries = (text: string) => text.replace(/(\w+:\/\/[^\s?]+)\?[^\s)]*/g, '$1')

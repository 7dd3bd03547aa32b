import { isAndroid } from '#/core/settings'
import { queueRecord } from './telemetry'

export const CrashLyticsManager = {
  /** Never throws. */
  recordError(error: unknown, stack?: string, { message = '' } = {}) {
    // the crash service accepts reports only from Android phones
    if (!isAndroid) return
    const ownStack = (error as Error | undefined)?.stack
    queueRecord('crashes', {
      error: removeAddressQueries(String(error)),
      stack: removeAddressQueries(stack ?? ownStack ?? ''),
      custom: removeAddressQueries(message) || undefined,
    })
  },
}

/** Queries may contain a secret key, so "https://a.example/busca?key=1" becomes "https://a.example/busca". */
const removeAddressQueries = (text: string) => text.replace(/(\w+:\/\/[^\s?]+)\?[^\s)]*/g, '$1')

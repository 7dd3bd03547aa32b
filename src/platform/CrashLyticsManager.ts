import { isAndroid } from '#/core/settings'
import { tell } from './telemetry'

export const CrashLyticsManager = {
  /** Never fails to its caller. The reporter takes Android's errors only. */
  recordError(error: unknown, stack?: string, { message = '' } = {}) {
    if (!isAndroid) return
    const text = error instanceof Error ? `${error.name}: ${error.message}` : String(error)
    tell('crashes', { error: text, stack: stack ?? (error as Error)?.stack, custom: message || undefined })
  },
}

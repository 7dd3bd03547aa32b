import { useLayoutEffect, useState, useSyncExternalStore } from 'react'

/** What screens listen to. After `dispose` nothing is announced any more. */
export class ChangeNotifier {
  version = 0
  isDisposed = false
  #listeners = new Set<() => void>()

  addListener = (listener: () => void) => {
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }

  notifyListeners() {
    if (this.isDisposed) return
    this.version++
    for (const listener of [...this.#listeners]) listener()
  }

  dispose() {
    this.isDisposed = true
    this.#listeners.clear()
  }

  /**
   * Holds a flag up while the work runs, whatever becomes of it.
   * A second call meanwhile does nothing and gives undefined: a double tap sends once.
   */
  async runWithFlag<R>(flag: keyof this, work: () => Promise<R>): Promise<R | undefined> {
    const flags = this as Record<PropertyKey, unknown>
    if (flags[flag]) return
    flags[flag] = true
    this.notifyListeners()
    try {
      return await work()
    } finally {
      flags[flag] = false
      this.notifyListeners()
    }
  }
}

/** One value that can be listened to; a new listener reads the latest value at once. */
export class ValueNotifier<T> extends ChangeNotifier {
  #value: T

  constructor(value: T) {
    super()
    this.#value = value
  }

  get value() {
    return this.#value
  }

  set value(value: T) {
    if (Object.is(value, this.#value)) return
    this.#value = value
    this.notifyListeners()
  }
}

/**
 * Numbers overlapping requests: `const isNewest = startRequest()` before the request,
 * `if (!isNewest()) return` after it. Only the answer to the last question counts.
 */
export function trackNewestRequest() {
  let last = 0
  return () => {
    const mine = ++last
    return () => mine === last
  }
}

/** Redraws the component on every notice. */
export function useNotifier<T extends ChangeNotifier>(notifier: T) {
  useSyncExternalStore(notifier.addListener, () => notifier.version)
  return notifier
}

/** A controller that lives as long as the component. */
export function useController<T extends ChangeNotifier>(create: () => T) {
  const [controller] = useState(create)
  // with the page, not a frame later: an answer may come in between
  useLayoutEffect(() => () => controller.dispose(), [controller])
  return useNotifier(controller)
}

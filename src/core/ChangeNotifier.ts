import { useLayoutEffect, useState, useSyncExternalStore } from 'react'

/** Tells its listeners about each change of its state. Does nothing more after `dispose()`. */
export class ChangeNotifier {
  /** Increases after each change. */
  version = 0
  isDisposed = false
  #listeners = new Set<() => void>()

  /** Returns a function that removes the listener. */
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
   * Sets a flag to true while the work runs, and back to false even if the work fails.
   * If the flag is already true, does nothing and returns undefined, so that a double tap sends only one request.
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

/** Holds one value and tells its listeners if it changes. */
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
 * Lets only the newest of several overlapping requests change the state:
 *
 *     #startRequest = trackNewestRequest()
 *     …
 *     const isNewest = this.#startRequest()
 *     const answer = await fetchSomething()
 *     if (!isNewest()) return
 */
export function createNewestRequestTracker() {
  let newestRequest = 0
  return function startRequest() {
    const request = ++newestRequest
    const isNewest = () => request === newestRequest
    return isNewest
  }
}

/** Redraws the component after each change of the notifier. */
export function useNotifier<T extends ChangeNotifier>(notifier: T) {
  useSyncExternalStore(notifier.addListener, () => notifier.version)
  return notifier
}

/** Creates a controller with the component and disposes of it with the component. Redraws the component after each change. */
export function useController<T extends ChangeNotifier>(create: () => T) {
  const [controller] = useState(create)
  // `useEffect` would dispose of the controller a frame after the page has closed, and an answer could arrive before that
  useLayoutEffect(() => () => controller.dispose(), [controller])
  return useNotifier(controller)
}

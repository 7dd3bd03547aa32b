import { useLayoutEffect, useState, useSyncExternalStore } from 'react'

/** An object that tells its listeners when it has changed. After `dispose()`, the listeners are no longer called. */
export class ChangeNotifier {
  version = 0
  isDisposed = false
  #listeners = new Set<() => void>()

  /** Returns a function that removes the listener. */
  addListener = (listener: () => void): (() => void) => {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  notifyListeners() {
    if (this.isDisposed) return
    this.version++ // `useNotifier` redraws a component if this number has changed
    // a copy, because a listener may add or remove listeners
    for (const listener of [...this.#listeners]) listener()
  }

  dispose() {
    this.isDisposed = true
    this.#listeners.clear()
  }

  /**
   * Sets a flag of this class to true while the work runs. Afterwards the flag is false again, even if the work fails.
   * If the flag is already true, does nothing and returns undefined, so that a double tap sends only one request.
   */
  async runWithFlag<R>(flag: keyof this, work: () => Promise<R>): Promise<R | undefined> {
    const flags = this as Record<PropertyKey, unknown>
    const isAlreadyRunning = !!flags[flag]
    if (isAlreadyRunning) return undefined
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
 * Helps to ignore outdated answers if several requests for the same thing overlap. Call `const isNewest = startRequest()` before
 * each request. When its answer arrives, `isNewest()` returns false if a newer request has started meanwhile.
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
  // React compares the version, because the notifier itself always stays the same object
  useSyncExternalStore(notifier.addListener, () => notifier.version)
  return notifier
}

/** Creates a controller that exists as long as the component. Redraws the component after each change of the controller. */
export function useController<T extends ChangeNotifier>(create: () => T) {
  const [controller] = useState(create)
  // Disposes of the controller as soon as its page closes. `useEffect` would do so a frame later. If a response came before that,
  // the controller of the closed page could still open another page.
  useLayoutEffect(() => () => controller.dispose(), [controller])
  return useNotifier(controller)
}

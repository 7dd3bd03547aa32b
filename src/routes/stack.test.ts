import { expect, test, vi } from 'vitest'
import { popUntil, push, replaceAll, restoreStack, stack } from './stack'

/** As Chromium keeps it: 50 places, and a step to one that isn't there does nothing. */
class ShortHistory {
  places: unknown[] = [null]
  at = 0

  get state() {
    return this.places[this.at]
  }

  replaceState(state: unknown) {
    this.places[this.at] = state
  }

  pushState(state: unknown) {
    this.places = [...this.places.slice(0, this.at + 1), state].slice(-50)
    this.at = this.places.length - 1
  }

  back = () => this.go(-1)

  go(steps: number) {
    if (!(this.at + steps in this.places)) return
    this.at += steps
    setTimeout(() => dispatchEvent(new PopStateEvent('popstate', { state: this.state })))
  }
}

test('whoever has opened more pages than the browser remembers still finds every way back', async () => {
  const browser = new ShortHistory()
  vi.stubGlobal('history', browser)
  restoreStack()
  const shown = () => stack.entries.map(({ name }) => name)
  /** What a reload would find. */
  const written = () => (browser.state as typeof stack & { stack: typeof stack.entries }).stack.map(({ name }) => name)
  const isWritten = () => vi.waitFor(() => expect(written()).toEqual(shown()))

  void replaceAll('HomePage')
  for (let opened = 1; opened < 60; opened++) void push('OrdersPage')
  await isWritten()
  // the home's own place is gone, and so are the next ones
  popUntil('HomePage')
  await isWritten()
  expect(shown()).toEqual(['HomePage'])

  // what lies ahead stays closed
  browser.go(1)
  await vi.waitFor(() => expect(browser.at).toBe(0))
  void push('CartPage')
  await isWritten()
  browser.back()
  await vi.waitFor(() => expect(shown()).toEqual(['HomePage']))

  for (let opened = 1; opened < 60; opened++) void push('OrdersPage')
  await isWritten()
  // a reload on the way back forgets all but what its place tells
  browser.back()
  await vi.waitFor(() => expect(shown()).toHaveLength(59))
  restoreStack()
  void replaceAll('CategoriesPage')
  await isWritten()
  void push('CartPage')
  await isWritten()
  browser.back()
  await vi.waitFor(() => expect(shown()).toEqual(['CategoriesPage']))
})

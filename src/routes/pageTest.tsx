import { act, cleanup, fireEvent, render, within } from '@testing-library/preact'
import { expect, onTestFinished, vi } from 'vitest'
import { loadConfigurations } from '#/appConfig/configurations'
import { MyApp } from '#/appConfig/MyApp'
import { scope } from '#/appConfig/scope'
import { ThemeModel } from '#/appConfig/ThemeModel'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { snackbarMessage } from '#/core/OurSnackbar'
import { ProductController } from '#/home/controllers/ProductController'
import { UserController } from '#/user/controllers/UserController'
import { customers } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { dialogs } from './dialogs'
import { NavigatorStateKVO } from './NavigatorStateKVO'
import type { PageName, Pages } from './pages'
import { resetPagesOnCustomerChange } from './resetPagesOnCustomerChange'
import { replaceAll, stack } from './stack'
import type { ParamsArgument } from './table'

// For tests that open pages, tap and type as a customer does, and read what the pages say.

// The browser of the tests lacks these functions, which show a notice above everything else.
Object.assign(HTMLElement.prototype, { showPopover: () => undefined, hidePopover: () => undefined })

// Some pages draw their parts only when the customer comes near them. The tests have no screen, so everything counts as near.
vi.stubGlobal('IntersectionObserver', function createObserver(onChange: (entries: object[]) => void) {
  return { observe: () => onChange([{ isIntersecting: true }]), disconnect: () => undefined }
})

// This phone doesn't tell where it is.
const getCurrentPosition = (_: unknown, onError: () => void) => onError()
Object.defineProperty(navigator, 'geolocation', { value: { getCurrentPosition } })

const customersBefore = structuredClone(customers)

/** Gives the stand-ins' customers the data back that they had before the tests, and removes new ones. */
function restoreCustomers() {
  customers.length = customersBefore.length
  for (const [index, customer] of customers.entries()) Object.assign(customer, structuredClone(customersBefore[index]))
}

/**
 * Draws the app on a new phone, with the store's switches as the stand-ins have them. No page is open yet.
 * What the test changes about the stand-ins' customers is undone at its end.
 */
export async function startShop({ customer }: { customer?: number } = {}) {
  localStorage.clear()
  stack.entries = []
  dialogs.list = []
  snackbarMessage.value = undefined
  scope.themeModel = new ThemeModel()
  scope.userController = new UserController()
  scope.checkoutController = new CheckoutController()
  scope.productController = new ProductController()
  scope.favoritesController = undefined
  scope.navigatorState = new NavigatorStateKVO()
  await loadConfigurations()
  if (customer) await scope.userController.signIn(customer)
  resetPagesOnCustomerChange()
  render(<MyApp />)
  onTestFinished(restoreCustomers)
  onTestFinished(cleanup)
}

/** Opens a page on a new phone. If `customer` is undefined, nobody is signed in. */
export async function openPageAs<Name extends PageName>(
  customer: number | undefined,
  name: Name,
  ...params: ParamsArgument<Pages[Name]>
) {
  await startShop({ customer })
  void replaceAll(name, ...params)
}

/** Returns the dialog or page on top. */
export const getTop = () => [...document.querySelectorAll<HTMLElement>('[data-page]:not([inert]), dialog[open]')].at(-1)!

/** Pages may contain blanks that nobody sees, and may have none between two lines. So compare texts without them. */
export const removeBlanks = (text: string) => text.replace(/\s/g, '')

/** Returns everything that the dialog or page on top says, with the texts in its fields and the notice. */
function readTop() {
  const fields = [...getTop().querySelectorAll<HTMLInputElement>('input, textarea')]
  const texts = [getTop().textContent, ...fields.map(({ value }) => value), snackbarMessage.value?.text ?? '']
  return removeBlanks(texts.join('|'))
}

/**
 * Waits until the dialog or page on top says all `texts` and none of the `others`. A failure lists the missing and the wrong texts.
 * Blanks don't count. Always name a text that comes last, because a page that is still loading says none of the `others` either.
 */
export async function expectTexts(texts: string[], others: string[] = []) {
  const isShown = (text: string) => readTop().includes(removeBlanks(text))
  await vi.waitFor(() => {
    const faults = { missing: texts.filter(text => !isShown(text)), wrong: others.filter(isShown) }
    expect(faults, `in: ${readTop()}`).toEqual({ missing: [], wrong: [] })
  })
}

/** Returns the texts by which a customer may call a control: its name, its whole text, and each part of the text. */
function getNames(element: Element): string[] {
  const parts = [...element.childNodes].flatMap(node => (node instanceof Element ? getNames(node) : (node.textContent ?? '')))
  return [element.getAttribute('aria-label') ?? '', element.textContent ?? '', ...parts].map(removeBlanks).filter(Boolean)
}

/** Taps the first button, link or choice on top with this name or text, as soon as it is there and enabled. */
export async function tap(name: string) {
  const control = await vi.waitFor(() => {
    const controls = [...getTop().querySelectorAll<HTMLElement>('button:not(:disabled), a, label, [type=radio], [type=checkbox]')]
    const found = controls.find(control => getNames(control).includes(removeBlanks(name)))
    return found ?? expect.fail(`"${name}" is missing among: ${controls.map(({ textContent }) => textContent).join(' | ')}`)
  })
  await act(() => control.click())
}

/**
 * Types into the field with this label, or selects the option with this text, as soon as that is possible.
 * If several fields have the same label, `position` says which one: 0 is the first.
 */
export async function fill(label: string, text: string, position = 0) {
  const { field, value } = await vi.waitFor(() => {
    const field = within(getTop()).getAllByLabelText<HTMLInputElement | HTMLSelectElement>(label)[position]
    if (!field || field.disabled) return expect.fail(`"${label}" is missing or disabled`)
    if (!(field instanceof HTMLSelectElement)) return { field, value: text }
    const options = [...field.options]
    const option = options.find(option => removeBlanks(option.text) === removeBlanks(text))
    return {
      field,
      value: option?.value ?? expect.fail(`"${text}" is missing among: ${options.map(({ text }) => text).join(' | ')}`),
    }
  })
  const change = field instanceof HTMLSelectElement ? fireEvent.change : fireEvent.input
  await act(() => void change(field, { target: { value } }))
}

/** What the customer taps or does, the texts that the page on top then shows, and texts that it doesn't show. */
export type Step = [action: string | (() => unknown), texts?: string[], others?: string[]]

export async function walk(steps: Step[]) {
  for (const [action, texts = [], others] of steps) {
    await (typeof action === 'string' ? tap(action) : action())
    await expectTexts(texts, others)
  }
}

/** Returns a list that gets the content of each later request whose method and path match, such as `/POST .*\/favoritos/`. */
export function recordRequests(pattern: RegExp) {
  const contents: unknown[] = []
  const { fetch } = sandbox
  sandbox.fetch = async request => {
    if (pattern.test(`${request.method} ${new URL(request.url).pathname}`)) contents.push(await request.clone().json())
    return fetch(request)
  }
  onTestFinished(() => {
    sandbox.fetch = fetch
  })
  return contents
}

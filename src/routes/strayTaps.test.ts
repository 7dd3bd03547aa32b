/*
 * Sends taps with chosen places and moments to a small page, and checks which of them still reach
 * their element. The listeners are registered once for the whole run, so the last tap that counted
 * is carried from one test into the next. Tests open the page, tap, advance the fake clock where
 * time matters, and call `ignoreTapsBriefly` for the moment at which new content appears.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ignoreStrayTaps, ignoreTapsBriefly } from './strayTaps'

// After a tap on a label, a browser also taps its field. The test environment does so too, but with a click like that of a key,
// whose `detail` is 0. This ignores such clicks: the tests tap the field themselves.
const ignoreClickLikeKey = (event: MouseEvent) => {
  if (event.detail === 0) event.stopImmediatePropagation()
}
// Register this before the call of `ignoreStrayTaps`: listeners on the window run in the order of
// registration, so `stopImmediatePropagation` also keeps the click from `cancelStrayTap`, which
// could save it as the last tap.
addEventListener('click', ignoreClickLikeKey, { capture: true })
ignoreStrayTaps()

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['performance'] })
  // `dimOrderButton` calls `animate`. A new mock before each test lets the count of calls start at
  // zero.
  Element.prototype.animate = vi.fn()
})

test.each([
  ['is ignored on a button that the first one has brought up', 'dialog button', 'p + button', false],
  ['works on the same button', 'p + button', 'p + button', true],
  ['is ignored on a button that the first one has uncovered', 'dialog', 'p + button', false],
  ['works on a button, if the first one hit no control', 'p', 'p + button', true],
  ['works on a button of a dialog, if the first one hit a text', 'dialog b', 'dialog button', true],
  ['works on the field whose label was tapped', 'label span', 'label input', true],
  ['works on a field whose label stands beside it', '[for]', '#name', true],
])('the second of two quick taps at one place %s', (_, first, second, works) => {
  const tap = openPage()
  tap(first)
  // The clock isn't advanced between the taps, so they form a double tap. The first one matters
  // only if it hit a control, and a field counts as its label.
  expect(tap(second)).toBe(works)
})

test.each([
  ['is ignored on a button of a page', 'dialog button', 'p + button', 300, false],
  ['works a moment later', 'dialog button', 'p + button', 500, true],
  ['is ignored on a button, also if the last one hit no control', 'p', 'p + button', 300, false],
  ['works on a button elsewhere', 'p + button', 'dialog button', 300, true, 50],
  ['is ignored beside a dialog, at any place', 'p + button', 'dialog', 300, false, 50],
  ['is ignored longer on a button of a dialog', 'p + button', 'dialog button', 1100, false],
  ['works on a dialog that the customer can have read', 'p + button', 'dialog button', 1300, true],
  ['is ignored longer on the page after an order', 'p + button', '[data-page=FinishOrderPage] button', 1100, false],
  ['works on that page when the customer can have read it', 'p + button', '[data-page=FinishOrderPage] button', 1300, true],
])(
  'after something new has appeared, a tap at the place of the last one %s',
  (_, first, second, milliseconds, works, aside = 0) => {
    const tap = openPage()
    tap(first)
    // After 5 seconds the taps are no double tap, so the time since `ignoreTapsBriefly` decides:
    // 1100 ms is too early for a dialog's button (limit 1200), but 500 is enough on the page
    // (limit 400).
    vi.advanceTimersByTime(5000)
    ignoreTapsBriefly()
    vi.advanceTimersByTime(milliseconds)
    expect(tap(second, aside)).toBe(works)
  },
)

test.each([
  ['gets no focus from a tap that was meant for what was there before', '#name', 300, 0, false],
  ['gets the focus a moment later', '#name', 500, 0, true],
  ['gets the focus at once from a tap elsewhere', '#name', 300, 50, true],
  ['gets the focus a moment later in a dialog too', 'dialog input', 500, 0, true],
])('a field that has just appeared %s', (_, field, milliseconds, aside, getsFocus) => {
  const tap = openPage()
  tap('p + button')
  ignoreTapsBriefly()
  vi.advanceTimersByTime(milliseconds)
  // a browser moves the focus unless `mousedown` was cancelled
  const event = new MouseEvent('mousedown', { detail: 1, clientX: x + aside, bubbles: true, cancelable: true })
  // `dispatchEvent` returns false if a listener has cancelled the event. `mousedown` doesn't
  // change the last tap, so the click below is judged against the same one.
  expect(document.querySelector(field)!.dispatchEvent(event)).toBe(getsFocus)
  expect(tap(field, aside)).toBe(getsFocus)
})

test.each([
  ['it has just appeared', ignoreTapsBriefly],
  ['another app has covered it', () => dispatchEvent(new Event('visibilitychange'))],
  ['a dialog of the phone has covered it', () => dispatchEvent(new Event('focus'))],
])('the order button ignores taps until the customer can have read the order: %s', (_, happen) => {
  const tap = openPage()
  const order = '[data-page=OrderSummaryPage] button'
  vi.advanceTimersByTime(5000)
  happen()
  // each ignored tap starts the time again, and the button turns pale
  for (const milliseconds of [300, 1100, 1100]) {
    // The taps come 300, 1400 and 2500 ms after `happen`. If ignored taps didn't start the time
    // again, the second would already work, because 1400 exceeds 1200.
    vi.advanceTimersByTime(milliseconds)
    expect(tap(order, 70)).toBe(false)
  }
  // One call comes from `happen`, and three from the ignored taps.
  expect(Element.prototype.animate).toHaveBeenCalledTimes(4)
  vi.advanceTimersByTime(1300)
  expect(tap(order, 70)).toBe(true)
})

test('a thumb that keeps tapping after an order reaches no button of the next page', () => {
  const tap = openPage()
  ignoreTapsBriefly()
  vi.advanceTimersByTime(5000)
  expect(tap('[data-page=OrderSummaryPage] button')).toBe(true)
  vi.advanceTimersByTime(700)
  ignoreTapsBriefly()
  for (let taps = 0; taps < 15; taps++) {
    // The 15 taps take 3750 ms, but each ignored one starts the 1200 ms again, so the next always
    // comes after only 250.
    vi.advanceTimersByTime(250)
    expect(tap('[data-page=FinishOrderPage] button')).toBe(false)
  }
})

/** Each case taps at another place, because the last tap of the case before is still known. */
let x = 0

/** Returns a function that taps an element, and tells whether the tap works. */
function openPage() {
  document.body.innerHTML = `
    <dialog open><b>Aviso</b><button>Fechar</button><input type="text"></dialog><p></p><button>Comprar</button>
    <label><input type="checkbox"><span>Aceito</span></label>
    <label for="name">Nome</label><input id="name">
    <section data-page="OrderSummaryPage"><button data-tone="purchase">Finalizar Compra</button></section>
    <section data-page="FinishOrderPage"><button>Refazer pedido</button></section>`
  // Taps go at most 70 pixels aside, so the next test starts at least 30 away, beyond the 24 that
  // count as one place.
  x += 100
  return (selector: string, aside = 0) => {
    let clicked: EventTarget | null = null
    // A stray click is stopped at the window and never gets here, so `clicked` stays null.
    document.body.onclick = ({ target }) => {
      clicked = target
    }
    const element = document.querySelector(selector)!
    element.dispatchEvent(new MouseEvent('click', { detail: 1, clientX: x + aside, bubbles: true, cancelable: true }))
    return clicked === element
  }
}

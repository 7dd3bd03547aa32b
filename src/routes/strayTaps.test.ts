import { beforeEach, expect, test, vi } from 'vitest'
import { ignoreStrayTaps, ignoreTapsBriefly } from './strayTaps'

// a finger's tap on a label clicks on its field as a finger does: the cases do that themselves
addEventListener('click', event => event.detail || event.stopImmediatePropagation(), { capture: true })
ignoreStrayTaps()

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['performance'] })
  Element.prototype.animate = vi.fn()
})

test.each([
  ['a button that the first tap brought there', 'dialog button', 'p + button', false],
  ['the same button', 'p + button', 'p + button', true],
  ['a button that came when the dialog closed', 'dialog', 'p + button', false],
  ['a button beside which the first fell', 'p', 'p + button', true],
  ['a button of a dialog, beside which the first fell', 'dialog b', 'dialog button', true],
  ['the field of the label that was tapped', 'label span', 'label input', true],
  ['a field whose label stands beside it', '[for]', '#name', true],
])('of two quick clicks at one place the second on %s', (_, first, second, isHeard) => {
  const tap = openPage()
  tap(first)
  expect(tap(second)).toBe(isHeard)
})

test.each([
  ['a button of a page', 'dialog button', 'p + button', 300, false],
  ['after a moment', 'dialog button', 'p + button', 500, true],
  ['a button after taps on the veil', 'p', 'p + button', 300, false],
  ['a button elsewhere', 'p + button', 'dialog button', 300, true, 50],
  ['a tap beside a dialog, wherever it falls', 'p + button', 'dialog', 300, false, 50],
  ['a button of a dialog', 'p + button', 'dialog button', 1100, false],
  ['one that can be read by now', 'p + button', 'dialog button', 1300, true],
  ['a button of the page after the order', 'p + button', '[data-page=FinishOrderPage] button', 1100, false],
  ['one of that page after it could be read', 'p + button', '[data-page=FinishOrderPage] button', 1300, true],
])('what came up a moment ago takes no tap where the last one fell: %s', (_, first, second, since, isHeard, aside = 0) => {
  const tap = openPage()
  tap(first)
  vi.advanceTimersByTime(5000)
  ignoreTapsBriefly()
  vi.advanceTimersByTime(since)
  expect(tap(second, aside)).toBe(isHeard)
})

test.each([
  ['it has come up', ignoreTapsBriefly],
  ['another app lay over it', () => dispatchEvent(new Event('visibilitychange'))],
  ['a question of the phone lay over it', () => dispatchEvent(new Event('focus'))],
])('nobody orders what they can’t have read, wherever they tapped before: %s', (_, happen) => {
  const tap = openPage()
  const order = '[data-page=OrderSummaryPage] button'
  vi.advanceTimersByTime(5000)
  happen()
  // whoever taps on has to rest; the button tells by its paleness
  for (const since of [300, 1100, 1100]) {
    vi.advanceTimersByTime(since)
    expect(tap(order, 70)).toBe(false)
  }
  expect(Element.prototype.animate).toHaveBeenCalledTimes(4)
  vi.advanceTimersByTime(1300)
  expect(tap(order, 70)).toBe(true)
})

/** Each case taps elsewhere. */
let x = 0

/** Gives a tap that tells whether the element hears of it. */
function openPage() {
  document.body.innerHTML = `
    <dialog open><b>Aviso</b><button>Fechar</button></dialog><p></p><button>Comprar</button>
    <label><input type="checkbox"><span>Aceito</span></label>
    <label for="name">Nome</label><input id="name">
    <section data-page="OrderSummaryPage"><button data-tone="purchase">Finalizar Compra</button></section>
    <section data-page="FinishOrderPage"><button>Refazer pedido</button></section>`
  x += 100
  return (selector: string, aside = 0) => {
    let heard: EventTarget | null = null
    document.body.onclick = ({ target }) => {
      heard = target
    }
    const element = document.querySelector(selector)!
    element.dispatchEvent(new MouseEvent('click', { detail: 1, clientX: x + aside, bubbles: true, cancelable: true }))
    return heard === element
  }
}

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { ignoreStrayTaps, noteArrival } from './strayTaps'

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

describe('what came up a moment ago takes no tap where the last one fell', () => {
  test.each([
    ['a button of a page', 'dialog button', 'p + button', 300, false],
    ['after a moment', 'dialog button', 'p + button', 500, true],
    ['a button after taps on the veil', 'p', 'p + button', 300, false],
    ['a button where a wide one lay', 'p + button', 'nav button', 300, false, 30],
    ['a button elsewhere', 'p + button', 'dialog button', 300, true, 50],
    ['a tap beside a dialog, wherever it falls', 'p + button', 'dialog', 300, false, 50],
    ['the arrow of the page below', 'header button', 'nav button', 300, true],
    ['where a tap binds: a button of a dialog', 'p + button', 'dialog button', 1100, false],
    ['one of the review', 'p + button', '[data-page=OrderSummaryPage] button', 1100, false],
    ['one of the page after the order', 'p + button', '[data-page=FinishOrderPage] button', 1100, false],
    ['one that can be read by now', 'p + button', 'dialog button', 1300, true],
  ])('%s', (_, first, second, since, isHeard, aside = 0) => {
    const tap = openPage()
    tap(first)
    vi.advanceTimersByTime(5000)
    noteArrival()
    vi.advanceTimersByTime(since)
    expect(tap(second, aside)).toBe(isHeard)
  })

  test.each([
    ['reaches the next step of a purchase at once', 'p + button', [false, true], 0],
    [
      'orders only after a rest; the button tells by its paleness',
      '[data-page=OrderSummaryPage] button',
      [false, false, false, false, false],
      5,
    ],
  ])('whoever taps on and on %s', (_, button, heard, times) => {
    const tap = openPage()
    tap('dialog button')
    vi.advanceTimersByTime(5000)
    noteArrival()
    const taps = heard.map(() => {
      vi.advanceTimersByTime(300)
      return tap(button)
    })
    expect([taps, vi.mocked(Element.prototype.animate).mock.calls.length]).toEqual([heard, times])
    vi.advanceTimersByTime(1300)
    expect(tap(button)).toBe(true)
  })
})

test('a tap on the veil over a wide button leaves its place to it', () => {
  const tap = openPage()
  tap('p + button')
  vi.advanceTimersByTime(1000)
  tap('p', 30)
  noteArrival()
  vi.advanceTimersByTime(300)
  expect(tap('[data-page=OrderSummaryPage] button', -15)).toBe(false)
})

test('a finger that was put down before something came up taps on none of it; who needs no finger does', () => {
  const tap = openPage()
  tap('p + button')
  vi.advanceTimersByTime(5000)
  dispatchEvent(new Event('pointerdown'))
  vi.advanceTimersByTime(200)
  noteArrival()
  vi.advanceTimersByTime(2000)
  expect(tap('nav button', 70)).toBe(false)
  expect(tap('nav button', 70)).toBe(true)
})

/** Each case taps elsewhere. */
let x = 0

/** Gives a tap that tells whether the element hears of it. */
function openPage() {
  document.body.innerHTML = `
    <dialog open><b>Aviso</b><button>Fechar</button></dialog><p></p><button>Comprar</button>
    <label><input type="checkbox"><span>Aceito</span></label>
    <label for="name">Nome</label><input id="name">
    <header><button aria-label="Voltar"></button></header><nav><button aria-label="Voltar"></button></nav>
    <section data-page="OrderSummaryPage"><button>Finalizar Compra</button></section>
    <section data-page="FinishOrderPage"><button>Refazer pedido</button></section>`
  x += 100
  const left = x
  return (selector: string, aside = 0) => {
    let heard: EventTarget | null = null
    document.body.onclick = ({ target }) => {
      heard = target
    }
    const element = document.querySelector(selector)!
    element.getBoundingClientRect = () => new DOMRect(left - 20, -10, 60, 20)
    element.dispatchEvent(new MouseEvent('click', { detail: 1, clientX: x + aside, bubbles: true, cancelable: true }))
    return heard === element
  }
}

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { ignoreStrayTaps, noteArrival } from './strayTaps'

// a finger's tap on a label clicks on its field as a finger does: the cases do that themselves
addEventListener('click', event => event.detail || event.stopImmediatePropagation(), { capture: true })
ignoreStrayTaps()

beforeEach(() => void vi.useFakeTimers({ toFake: ['performance'] }))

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
  const [moment, longer] = [600, 800]

  test.each([
    ['a button of a dialog', 'p + button', 'dialog button', moment, false],
    ['one that has stood there for a while', 'p + button', 'dialog button', longer, true],
    ['a button after taps on the veil', 'p', 'p + button', moment, false],
    ['a button elsewhere', 'p + button', 'dialog button', moment, true, 50],
    ['the arrow of the page below', 'header button', 'nav button', moment, true],
  ])('%s', (_, first, second, since, isHeard, aside = 0) => {
    const tap = openPage()
    tap(first)
    vi.advanceTimersByTime(5000)
    noteArrival()
    vi.advanceTimersByTime(since)
    expect(tap(second, aside)).toBe(isHeard)
  })

  test('whoever taps on and on reaches it only after a pause', () => {
    const tap = openPage()
    tap('p + button')
    noteArrival()
    const taps = [moment, moment, moment, longer].map(since => {
      vi.advanceTimersByTime(since)
      return tap('dialog button')
    })
    expect(taps).toEqual([false, false, false, true])
  })
})

/** Each case taps elsewhere. */
let x = 0

/** Gives a tap that tells whether the element hears of it. */
function openPage() {
  document.body.innerHTML = `
    <dialog open><b>Aviso</b><button>Fechar</button></dialog><p></p><button>Comprar</button>
    <label><input type="checkbox"><span>Aceito</span></label>
    <label for="name">Nome</label><input id="name">
    <header><button aria-label="Voltar"></button></header><nav><button aria-label="Voltar"></button></nav>`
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

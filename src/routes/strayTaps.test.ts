import { expect, test } from 'vitest'
import { ignoreStrayTaps } from './strayTaps'

// a finger's tap on a label clicks on its field as a finger does: the cases do that themselves
addEventListener('click', event => event.detail || event.stopImmediatePropagation(), { capture: true })
ignoreStrayTaps()

/** Each case taps elsewhere. */
let x = 0

test.each([
  ['a button that the first tap brought there', 'dialog button', 'p + button', false],
  ['the same button', 'p + button', 'p + button', true],
  ['a button that came when the dialog closed', 'dialog', 'p + button', false],
  ['a button beside which the first fell', 'p', 'p + button', true],
  ['a button of a dialog, beside which the first fell', 'dialog b', 'dialog button', true],
  ['the field of the label that was tapped', 'label span', 'label input', true],
  ['a field whose label stands beside it', '[for]', '#name', true],
])('of two quick clicks at one place the second on %s', (_, first, second, isHeard) => {
  document.body.innerHTML = `
    <dialog open><b>Aviso</b><button>Fechar</button></dialog><p></p><button>Comprar</button>
    <label><input type="checkbox"><span>Aceito</span></label>
    <label for="name">Nome</label><input id="name">`
  let heard: EventTarget | null = null
  document.body.onclick = ({ target }) => {
    heard = target
  }
  x += 100
  const click = (selector: string) => {
    const element = document.querySelector(selector)!
    element.dispatchEvent(new MouseEvent('click', { detail: 1, clientX: x, bubbles: true, cancelable: true }))
    return element
  }
  click(first)
  heard = null
  const element = click(second)
  expect(heard === element).toBe(isHeard)
})

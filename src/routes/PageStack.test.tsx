/*
 * Registers small pages, draws `PageStack` and checks errors, the way back, the text cursor and
 * the focus while pages cover each other. The stack outlives a test, so each one resets it with
 * `replaceAll` before drawing. `void` keeps the promise of `push` from `act`, which would
 * otherwise wait for the page to close.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { PageStack } from './PageStack'
import { goBack, pop, push, registerPage, replaceAll, stack } from './stack'
import { useBackHandler } from './useBackHandler'

/**
 * `vi.mock` runs before the imports, so the object it uses must be hoisted too. `PageStack` reads
 * `isNativeApp` when it moves the focus, so a test can switch it later.
 */
const shell = vi.hoisted(() => ({ isNativeApp: false }))
vi.mock('#/platform/shell', () => shell)

afterEach(cleanup)

test('if a page throws an error, the customer can try again or go back', async () => {
  const report = vi.fn()
  vi.stubGlobal('reportError', report)
  let isBroken = true
  registerPage('HomePage', () => <p>Vitrine</p>)
  registerPage('SearchPage', () => {
    if (isBroken) throw new Error('broken')
    return <p>Resultados</p>
  })
  void replaceAll('HomePage')
  render(<PageStack />)
  act(() => void push('SearchPage'))
  expect(report).toHaveBeenCalledTimes(1)
  // Must change before the tap, because the retry draws the page again and would meet the same
  // error.
  isBroken = false
  fireEvent.click(screen.getByText('RECARREGAR'))
  await screen.findByText('Resultados')
  act(() => pop())
  expect(screen.queryByText('Resultados')).toBeNull()
})

test('only the page on top can refuse to go back', () => {
  registerPage('HomePage', () => <p>Vitrine</p>)
  registerPage('LoginPage', () => {
    useBackHandler(() => true)
    return <p>Entrar</p>
  })
  registerPage('SearchPage', () => <p>Resultados</p>)
  void replaceAll('HomePage')
  render(<PageStack />)
  act(() => void push('LoginPage'))
  act(() => void push('SearchPage'))
  act(goBack)
  // The first call closed 'SearchPage' although the covered 'LoginPage' has a handler. This one
  // reaches that handler, whose `true` keeps the page open.
  act(goBack)
  expect(stack.top?.name).toBe('LoginPage')
})

test('the text cursor leaves a covered page, but not a dialog', () => {
  registerPage('HomePage', () => <p>Vitrine</p>)
  registerPage('SearchPage', () => <p>Resultados</p>)
  void replaceAll('HomePage')
  render(<PageStack />)
  const putCaretIn = (text: string) => getSelection()!.collapse(screen.getByText(text).firstChild)
  putCaretIn('Vitrine')
  act(() => void push('SearchPage'))
  expect(getSelection()!.anchorNode).toBeNull()

  const dialogText = document.body.appendChild(document.createElement('p'))
  dialogText.textContent = 'Em um diálogo'
  putCaretIn('Em um diálogo')
  act(() => void push('HomePage'))
  expect(getSelection()!.anchorNode).toBe(dialogText.firstChild)
  // `cleanup` removes only what `render` has drawn, not this paragraph.
  dialogText.remove()
})

test('in the iPhone app, a new page gives the focus to its title, so that VoiceOver begins there', () => {
  shell.isNativeApp = true
  registerPage('HomePage', () => <p>Vitrine</p>)
  registerPage('OrdersPage', () => <h1>Meus Pedidos</h1>)
  registerPage('SearchPage', () => <p>Resultados</p>)
  void replaceAll('HomePage')
  render(<PageStack />)
  act(() => void push('OrdersPage'))
  // a browser focuses a title only if it has a `tabindex`
  expect(document.activeElement?.outerHTML).toBe('<h1 tabindex="-1">Meus Pedidos</h1>')
  act(() => void push('SearchPage'))
  // This page has no `h1`, so its `section` gets the focus itself.
  expect(document.activeElement?.getAttribute('data-page')).toBe('SearchPage')
  shell.isNativeApp = false
})

import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { PageStack } from './PageStack'
import { back, pop, push, registerPage, replaceAll, stack } from './stack'
import { useBackHandler } from './useBackHandler'

afterEach(cleanup)

test('a page that breaks takes no other with it, and can be tried again', async () => {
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
  isBroken = false
  fireEvent.click(screen.getByText('RECARREGAR'))
  await screen.findByText('Resultados')
  act(() => pop())
  expect(screen.queryByText('Resultados')).toBeNull()
})

test('only the page on top is asked for a step back', () => {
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
  act(back)
  act(back)
  expect(stack.top?.name).toBe('LoginPage')
})

test('the caret stays on no page that is covered, but in what is typed', () => {
  registerPage('HomePage', () => <p>Vitrine</p>)
  registerPage('SearchPage', () => <p>Resultados</p>)
  void replaceAll('HomePage')
  render(<PageStack />)
  const caretIn = (text: string) => getSelection()!.collapse(screen.getByText(text).firstChild)
  caretIn('Vitrine')
  act(() => void push('SearchPage'))
  expect(getSelection()!.anchorNode).toBeNull()

  const typed = document.body.appendChild(document.createElement('p'))
  typed.textContent = 'Em um diálogo'
  caretIn('Em um diálogo')
  act(() => void push('HomePage'))
  expect(getSelection()!.anchorNode).toBe(typed.firstChild)
  typed.remove()
})

import { act, fireEvent, render, screen } from '@testing-library/preact'
import { expect, test, vi } from 'vitest'
import { PageStack } from './PageStack'
import { pop, provide, push, replaceAll } from './stack'

test('a page that breaks takes no other with it, and can be tried again', async () => {
  const report = vi.fn()
  vi.stubGlobal('reportError', report)
  let isBroken = true
  provide('HomePage', () => <p>Vitrine</p>)
  provide('SearchPage', () => {
    if (isBroken) throw new Error('broken')
    return <p>Resultados</p>
  })
  void replaceAll('HomePage')
  render(<PageStack />)
  act(() => void push('SearchPage'))
  expect(report).toHaveBeenCalledTimes(1)
  isBroken = false
  fireEvent.click(screen.getByText('Tentar novamente'))
  expect(screen.getByText('Resultados')).toBeTruthy()
  act(() => pop())
  expect(screen.queryByText('Resultados')).toBeNull()
})

/*
 * Takes one mounted `NetworkGate` through a series of states, because what it shows depends on
 * whether its content has been there before. `rerender` keeps that memory, while a new `render`
 * would start without it.
 */
import { cleanup, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { NetworkGate } from './NetworkGate'

afterEach(cleanup)

const gate = (isLoading: boolean, hasFailed: boolean, guest?: string) => (
  <NetworkGate isLoading={isLoading} hasFailed={hasFailed} guest={guest} onRetry={vi.fn()}>
    pedidos
  </NetworkGate>
)

test('content that was there once stays while it is refreshed, and a failure offers a retry below it', () => {
  const { container, rerender } = render(gate(true, false))
  expect(container.textContent).toBe('Verificando internet...')
  // The first load fails, so there is no content to keep and the failure view takes the whole
  // place.
  rerender(gate(false, true))
  expect(container.textContent).not.toContain('pedidos')
  screen.getByRole('button', { name: 'RECARREGAR' })

  // This drawing makes the gate remember its content, which then survives the refresh and the
  // failure below.
  rerender(gate(false, false))
  expect(container.textContent).toBe('pedidos')
  rerender(gate(true, false))
  expect(container.textContent).toBe('pedidos')
  rerender(gate(false, true))
  expect(container.textContent).toContain('pedidos')
  screen.getByRole('button', { name: 'Recarregar' })
})

test('after a sign-out nothing of the content is left', () => {
  const { container, rerender } = render(gate(false, false))
  rerender(gate(false, false, 'Faça o login'))
  expect(container.textContent).toBe('Faça o login')
  // The guest's view has cleared the memory, so loading hides 'pedidos' again.
  rerender(gate(true, false))
  expect(container.textContent).toBe('Verificando internet...')
})

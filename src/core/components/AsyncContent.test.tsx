/*
 * Checks what `AsyncContent` shows while its loader goes from loading to failed, then to loaded
 * and through a refresh that fails. Each step renders the same component again with a new loader
 * state.
 */
import { cleanup, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import type { Failure } from '#/core/models/Result'
import { AsyncContent } from './AsyncContent'

afterEach(cleanup)

// The third column is `showsRefusal`. Without it, the service's "Not found" gives way to the
// general text, and so does a refusal that has no message.
test.each<[Failure, string, boolean?]>([
  [{ reason: 'offline' }, 'Sem internet'],
  [{ reason: 'refused', message: 'Pedido não encontrado' }, 'Pedido não encontrado', true],
  [{ reason: 'refused', message: 'Not found' }, 'Não foi possível carregar'],
  [{ reason: 'refused' }, 'Não foi possível carregar', true],
  [{ reason: 'failing' }, 'Não foi possível carregar'],
])('after %j the page says "%s", instead of the content or below it', (failure, text, showsRefusal = false) => {
  const content = (state: { value?: string; isLoading?: boolean; failure?: Failure }) => (
    <AsyncContent
      loader={{ value: undefined, isLoading: false, failure: undefined, load: vi.fn(), ...state }}
      showsRefusal={showsRefusal}
    >
      {value => value}
    </AsyncContent>
  )
  const { container, rerender } = render(content({ isLoading: true }))
  expect(container.textContent).toBe('Verificando internet...')
  rerender(content({ failure }))
  expect(screen.getByRole('alert').textContent).toContain(text)
  // `getByRole` throws if nothing matches, so this line is a check too. Names are case-sensitive:
  // capitals belong to the full-page notice, "Recarregar" to the one below loaded content.
  screen.getByRole('button', { name: 'RECARREGAR' })

  rerender(content({ value: 'pedidos' }))
  expect(container.textContent).toBe('pedidos')
  rerender(content({ value: 'pedidos', isLoading: true }))
  expect(container.textContent).toBe('pedidos')
  rerender(content({ value: 'pedidos', failure }))
  expect(container.textContent).toContain('pedidos')
  expect(screen.getByRole('alert').textContent).toContain(text)
  screen.getByRole('button', { name: 'Recarregar' })
})

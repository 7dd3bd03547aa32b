import { cleanup, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import type { Failure } from '#/core/models/Result'
import { AsyncContent } from './AsyncContent'

afterEach(cleanup)

test.each<[Failure, string, boolean?]>([
  [{ reason: 'offline' }, 'Sem internet'],
  [{ reason: 'refused', message: 'Pedido não encontrado' }, 'Pedido não encontrado', true],
  [{ reason: 'refused', message: 'Not found' }, 'Não foi possível carregar'],
  [{ reason: 'refused' }, 'Não foi possível carregar', true],
  [{ reason: 'failing' }, 'Não foi possível carregar'],
])('%j reads "%s", in place of the content or below it', (failure, words, tellsRefusal = false) => {
  const gate = (of: { value?: string; isLoading?: boolean; failure?: Failure }) => (
    <AsyncContent
      loader={{ value: undefined, isLoading: false, failure: undefined, load: vi.fn(), ...of }}
      showsRefusal={tellsRefusal}
    >
      {value => value}
    </AsyncContent>
  )
  const { container, rerender } = render(gate({ isLoading: true }))
  expect(container.textContent).toBe('Verificando internet...')
  rerender(gate({ failure }))
  expect(screen.getByRole('alert').textContent).toContain(words)
  screen.getByRole('button', { name: 'RECARREGAR' })

  rerender(gate({ value: 'pedidos' }))
  expect(container.textContent).toBe('pedidos')
  rerender(gate({ value: 'pedidos', isLoading: true }))
  expect(container.textContent).toBe('pedidos')
  rerender(gate({ value: 'pedidos', failure }))
  expect(container.textContent).toContain('pedidos')
  expect(screen.getByRole('alert').textContent).toContain(words)
  screen.getByRole('button', { name: 'Recarregar' })
})

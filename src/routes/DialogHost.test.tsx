import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import type { ReactNode } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { BusyButton } from '#/core/components/BusyButton'
import { DialogHost } from './DialogHost'
import { dialogs, type OpenDialog } from './dialogs'
import { back } from './stack'

afterEach(cleanup)

const dialogOf = (component: () => ReactNode): OpenDialog => ({
  ...{ id: 1, page: undefined, component, params: {}, kind: 'dialog', isLocked: false },
  close: () => dialogs.set([]),
})

test('a dialog closes before it is taken away: only then does the browser give the focus back', () => {
  const closed = vi.spyOn(HTMLDialogElement.prototype, 'close').mockImplementation(function (this: HTMLDialogElement) {
    expect(this.isConnected).toBe(true)
  })
  render(<DialogHost />)
  act(() => dialogs.set([dialogOf(() => <h2>Atenção</h2>)]))
  expect(screen.getByText('Atenção')).toBeTruthy()
  act(back)
  expect(screen.queryByText('Atenção')).toBeNull()
  expect(closed).toHaveBeenCalledTimes(1)
})

test('while it saves something nothing closes a dialog', async () => {
  let end = () => {}
  const save = () => new Promise<void>(resolve => (end = resolve))
  const content = () => (
    <>
      <BusyButton onClick={save}>Criar lista</BusyButton>
      <button type="button" onClick={() => dialogs.set([])}>
        Cancelar
      </button>
    </>
  )
  render(<DialogHost />)
  act(() => dialogs.set([dialogOf(content)]))
  fireEvent.click(screen.getByText('Criar lista'))
  const ways = [back, () => fireEvent.click(screen.getByText('Cancelar')), () => fireEvent.click(screen.getByRole('dialog'))]
  for (const way of ways) {
    act(way)
    expect(dialogs.list).toHaveLength(1)
  }
  await act(async () => end())
  act(back)
  expect(dialogs.list).toEqual([])
})

test('a product that is added from a sheet holds nobody up', () => {
  const content = () => (
    <article>
      <BusyButton isBusy>Adicionar ao carrinho</BusyButton>
    </article>
  )
  render(<DialogHost />)
  act(() => dialogs.set([dialogOf(content)]))
  act(back)
  expect(dialogs.list).toEqual([])
})

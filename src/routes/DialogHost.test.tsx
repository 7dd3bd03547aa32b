import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import type { ReactNode } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { BusyButton } from '#/core/components/BusyButton'
import { DialogHost } from './DialogHost'
import { dialogs, type OpenDialog } from './dialogs'
import { goBack } from './stack'

afterEach(cleanup)

const createDialog = (component: () => ReactNode): OpenDialog => ({
  ...{ id: 1, page: undefined, component, params: {}, kind: 'dialog', isLocked: false },
  close: () => dialogs.setOpenDialogs([]),
})

test('a dialog closes before it leaves the document, because only then does the browser give the focus back', () => {
  const close = vi.spyOn(HTMLDialogElement.prototype, 'close').mockImplementation(function (this: HTMLDialogElement) {
    expect(this.isConnected).toBe(true)
  })
  render(<DialogHost />)
  act(() => dialogs.setOpenDialogs([createDialog(() => <h2>Atenção</h2>)]))
  expect(screen.getByText('Atenção')).toBeTruthy()
  act(goBack)
  expect(screen.queryByText('Atenção')).toBeNull()
  expect(close).toHaveBeenCalledTimes(1)
})

test('the customer can’t close a dialog while it saves something', async () => {
  let finishSaving = () => {}
  const save = () => new Promise<void>(resolve => (finishSaving = resolve))
  const content = () => (
    <>
      <BusyButton onClick={save}>Criar lista</BusyButton>
      <button type="button" onClick={() => dialogs.setOpenDialogs([])}>
        Cancelar
      </button>
    </>
  )
  render(<DialogHost />)
  act(() => dialogs.setOpenDialogs([createDialog(content)]))
  fireEvent.click(screen.getByText('Criar lista'))
  const waysToClose = [
    goBack,
    () => fireEvent.click(screen.getByText('Cancelar')),
    () => fireEvent.click(screen.getByRole('dialog')),
  ]
  for (const tryToClose of waysToClose) {
    act(tryToClose)
    expect(dialogs.list).toHaveLength(1)
  }
  await act(async () => finishSaving())
  act(goBack)
  expect(dialogs.list).toEqual([])
})

test('the customer can close a sheet while it adds a product to the cart', () => {
  const content = () => (
    <article>
      <BusyButton isBusy>Adicionar ao carrinho</BusyButton>
    </article>
  )
  render(<DialogHost />)
  act(() => dialogs.setOpenDialogs([createDialog(content)]))
  act(goBack)
  expect(dialogs.list).toEqual([])
})

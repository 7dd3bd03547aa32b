/*
 * Checks how dialogs open, close and get their names. The first tests put a dialog straight into
 * the shared `dialogs` list, which redraws `DialogHost`, and then tap or go back. The last group
 * calls `openDialog` and reads the list without drawing anything. The list outlives a test, so it
 * is emptied after each one.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import type { ReactNode } from 'react'
import { afterEach, describe, expect, test, vi } from 'vitest'
import { BusyButton } from '#/core/components/BusyButton'
import { coreDialogs } from '#/core/dialogs'
import { OurSnackbar } from '#/core/OurSnackbar'
import { DialogHost } from './DialogHost'
import { dialogs, type OpenDialog, openDialog } from './dialogs'
import { goBack } from './stack'
// Import the dialog in advance: on a busy machine, loading it would take longer than a test waits.
import '#/core/components/AppAlertDialog'

afterEach(() => {
  cleanup()
  dialogs.setOpenDialogs([])
})

/**
 * With `page: undefined`, the dialog belongs to an empty stack: `top?.id` is undefined too, so the
 * host shows it. If a test opened a page first, the dialog would stay hidden.
 */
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
  // Proves that the check inside the mock has run: if `close` were never called, that check would
  // be skipped without a failure.
  expect(close).toHaveBeenCalledTimes(1)
})

describe('the name of a dialog says what it is about, but leaves out texts that change, and everything from the first long one', () => {
  // The `strong` with 12 isn't a direct child, so it isn't added a second time. The repeated
  // sentence has 5 × 58 = 290 characters, more than the 200 allowed, so the loop ends there, and
  // the question after it is left out although it is short.
  const texts = (
    <>
      <p>
        Rua das Flores, <strong>12</strong>
      </p>
      <p role="status">Aguarde...</p>
      <strong>Casa</strong>
      <p>{'O endereço também deixa de aparecer nos próximos pedidos. '.repeat(5)}</p>
      <p>Deseja prosseguir com essa opção?</p>
    </>
  )
  const titleBesideTexts = (
    <div>
      <h2>Deseja remover?</h2>
      {texts}
    </div>
  )
  const titleInHeader = (
    <>
      <header>
        <h2>Deseja remover?</h2>
        <button type="button">Fechar</button>
      </header>
      <div>{texts}</div>
    </>
  )

  test.each([
    ['beside the texts', titleBesideTexts],
    ['in a header above them', titleInHeader],
  ])('with the title %s', (_, content) => {
    render(<DialogHost />)
    act(() => dialogs.setOpenDialogs([createDialog(() => content)]))
    expect(screen.getByRole('dialog').ariaLabel).toBe('Deseja remover? Rua das Flores, 12 Casa')
  })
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
  // 'Cancelar' empties the list itself and doesn't ask `closeIfAllowed`, so it is the dialog's
  // `onClickCapture` that has to stop it.
  const waysToClose = [
    goBack,
    () => fireEvent.click(screen.getByText('Cancelar')),
    () => fireEvent.click(screen.getByRole('dialog')),
  ]
  for (const tryToClose of waysToClose) {
    act(tryToClose)
    expect(dialogs.list).toHaveLength(1)
  }
  // The asynchronous `act` lets the button leave its busy state before `goBack`, which would be
  // refused otherwise.
  await act(async () => finishSaving())
  act(goBack)
  expect(dialogs.list).toEqual([])
})

test('the customer can close a sheet while it adds a product to the cart', () => {
  // The `kind` is still 'dialog' here: what lets it close is the `article` around the busy button.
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

describe('while the code of a dialog is loading', () => {
  const ask = (title: string) => openDialog('AppAlertDialog', { title, confirmLabel: 'Sair' })
  const titles = () => dialogs.list.map(({ params }) => (params as { title: string }).title)

  test('a double tap opens it once, and another question with the same dialog appears too', async () => {
    const answers = ['Sair?', 'Sair?', 'Remover?'].map(ask)
    await vi.waitFor(() => expect(titles()).toEqual(['Sair?', 'Remover?']))
    for (const { close } of dialogs.list) close(true)
    // Of the two equal requests, the later one gets the answer. The earlier one ends with
    // undefined, so its caller isn't left waiting.
    expect(await Promise.all(answers)).toEqual([undefined, true, true])
  })

  test('a failure is shown once, and the next tap opens the dialog', async () => {
    const showNotice = vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation(() => {})
    const load = vi.spyOn(coreDialogs.AppAlertDialog, 'load').mockRejectedValue(new TypeError('Failed to fetch'))
    expect(await Promise.all([ask('Sair?'), ask('Sair?')])).toEqual([undefined, undefined])
    expect(showNotice).toHaveBeenCalledTimes(1)
    load.mockRestore()
    void ask('Sair?')
    await vi.waitFor(() => expect(titles()).toEqual(['Sair?']))
  })
})

import { act, render, screen } from '@testing-library/preact'
import { expect, test, vi } from 'vitest'
import { DialogHost } from './DialogHost'
import { dialogs } from './dialogs'
import { back } from './stack'

test('a dialog closes before it is taken away: only then does the browser give the focus back', () => {
  const closed = vi.spyOn(HTMLDialogElement.prototype, 'close').mockImplementation(function (this: HTMLDialogElement) {
    expect(this.isConnected).toBe(true)
  })
  render(<DialogHost />)
  const dialog = {
    id: 1,
    page: undefined,
    component: () => <h2>Atenção</h2>,
    params: {},
    kind: 'dialog',
    isLocked: false,
  } as const
  act(() => dialogs.set([{ ...dialog, close: () => dialogs.set([]) }]))
  expect(screen.getByText('Atenção')).toBeTruthy()
  act(back)
  expect(screen.queryByText('Atenção')).toBeNull()
  expect(closed).toHaveBeenCalledTimes(1)
})

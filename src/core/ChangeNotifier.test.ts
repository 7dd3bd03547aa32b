/*
 * Mounts `useController` in a bare hook and checks the controller's state before and after
 * unmounting.
 */
import { renderHook } from '@testing-library/preact'
import { expect, test } from 'vitest'
import { ChangeNotifier, useController } from './ChangeNotifier'

test('a controller is disposed of as soon as its page closes', () => {
  const { result, unmount } = renderHook(() => useController(() => new ChangeNotifier()))
  const controller = result.current!
  expect(controller.isDisposed).toBe(false)
  unmount()
  // Nothing is awaited after `unmount()`, so the controller must be disposed of by the time that
  // call returns.
  expect(controller.isDisposed).toBe(true)
})

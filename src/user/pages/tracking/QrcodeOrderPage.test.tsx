/*
 * Taps the download button of the pickup code and checks the notice and the visible page for the
 * three ways saving can end. Only a real save closes the page; sending the picture elsewhere or
 * failing leaves the customer where they were.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import type { Ref } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { snackbarMessage } from '#/core/OurSnackbar'
import { savePicture } from '#/platform/files'
import { PageStack } from '#/routes/PageStack'
import { push, registerPage, replaceAll, stack } from '#/routes/stack'
import { UserController } from '#/user/controllers/UserController'
import { QrcodeOrderPage } from './QrcodeOrderPage'

// Replaces the device functions with empty mocks; each case then gives `savePicture` its own
// result: true, false or a rejection.
vi.mock('#/platform/files')
vi.mock('#/platform/wait')
// A bare canvas is enough, since the page only needs the ref to get at the picture.
vi.mock('#/user/components/tracking/QrCode', () => ({
  QrCode: ({ canvasRef }: { canvasRef: Ref<HTMLCanvasElement> }) => <canvas ref={canvasRef} />,
}))
afterEach(cleanup)

test.each([
  ['is saved', async () => true, 'Salvo na galeria com sucesso', 'OrdersPage'],
  ['is sent to somebody instead', async () => false, undefined, 'QrcodeOrderPage'],
  ['can’t be saved', () => Promise.reject(new Error('full')), 'Falha ao salvar na galeria', 'QrcodeOrderPage'],
])('after the pickup code %s, the customer reads what has happened', async (_, save, notice, page) => {
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  snackbarMessage.value = undefined
  const getNotice = () => snackbarMessage.value?.text
  // Delivers a blob at once without drawing anything, so that the page has something to save.
  HTMLCanvasElement.prototype.toBlob = respond => respond(new Blob(['png']))
  vi.mocked(savePicture).mockImplementation(save)
  registerPage('OrdersPage', () => null)
  registerPage('QrcodeOrderPage', QrcodeOrderPage)
  // Lies underneath, so 'OrdersPage' on top at the end proves that the code page has closed.
  void replaceAll('OrdersPage')
  const address = {} as never
  void push('QrcodeOrderPage', {
    customer: 1001,
    qrCodeContent: '7',
    store: { name: '', weekdayHours: '', saturdayHours: '', address },
  })
  render(<PageStack />)
  fireEvent.click(await screen.findByText('BAIXAR QRCODE'))
  // A timer fires after the promises already settled have run their callbacks. Waiting for a
  // notice wouldn't do, because one case expects none.
  await act(() => new Promise(resolve => setTimeout(resolve))) // until the tap has had all its effects
  expect(getNotice()).toBe(notice)
  expect(stack.top?.name).toBe(page)
})

import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { snackbarMessage } from '#/core/OurSnackbar'
import { pickFile } from '#/platform/pickFile'
import { DialogHost } from '#/routes/DialogHost'
import { dialogs, openDialog } from '#/routes/dialogs'
import { closePage, goBack, push, stack } from '#/routes/stack'
import { UserController } from '#/user/controllers/UserController'
import { sandbox } from '#sandbox/index'
// Import the dialogs in advance: on a busy machine, loading them would take longer than a test waits.
import './PhotoSourceSheet'
import '#/core/components/WarningAlertDialog'

vi.mock('#/platform/pickFile')
// the unit tests' page has no popovers, so nothing can draw a notice
vi.mock('#/core/components/SnackbarHost', () => ({ SnackbarHost: () => null }))

const failure = 'Falha ao atualizar a foto do perfil'
const photo = new File(['photo'], 'foto.jpg')

beforeEach(async () => {
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  vi.mocked(pickFile).mockResolvedValue(photo)
  void push('MySpacePage')
  snackbarMessage.value = undefined
  dialogs.setOpenDialogs([])
})
afterEach(cleanup)

test.each([
  ['a dialog while the sheet is open', () => undefined, { dialogTitle: failure, notice: undefined }],
  ['a notice after the customer has gone back from the sheet', goBack, { dialogTitle: undefined, notice: failure }],
])('a photo that can’t be saved is reported in %s', async (_, leaveSheet, report) => {
  render(<DialogHost />)
  void openDialog('PhotoSourceSheet')
  fireEvent.click(await screen.findByText('Galeria'))
  await vi.waitFor(() => expect(stack.top?.name).toBe('CropPhotoPage'))
  const release = sandbox.hold('/cliente/v2') // the app loads the customer's record before it sends the photo
  sandbox.answer('/atualiza-foto', 500)
  act(() => closePage(stack.top!.id, photo))
  await screen.findByText('Enviando a foto...')
  act(leaveSheet)
  await release()
  const getReport = () => {
    const { title } = (dialogs.list[0]?.params ?? {}) as { title?: string }
    return { dialogTitle: title, notice: snackbarMessage.value?.text }
  }
  await vi.waitFor(() => expect(getReport()).toEqual(report))
})

/*
 * Takes `PhotoController` from picking a photo to the result of `changePhoto`: 'saved', an
 * `errorText`, or undefined if there is nothing to tell. `pickFile` is mocked, and the function
 * given to the constructor stands in for cropping, so each test decides which photo is sent, if
 * any. The sandbox then decides how sending it ends.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { pickFile } from '#/platform/pickFile'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { PhotoController } from './PhotoController'

vi.mock('#/platform/pickFile')

const failure = { errorText: 'Falha ao atualizar a foto do perfil' }
const photo = (bytes = 9) => new File([new Uint8Array(bytes)], 'foto.jpg')
const ana = findCustomer(1001)!

// Reset the photo and sign in again, so that a photo saved by one test can't pass for the result
// of the next.
beforeEach(async () => {
  ana.record.foto = ''
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  vi.mocked(pickFile).mockResolvedValue(photo())
})

// The third column is the cropped photo, undefined if the customer gives up. 1 MB is 1,048,576
// bytes, so 1,048,577 is just over the limit.
test.each([
  ['a photo that the service accepts is saved', () => undefined, photo(), 'saved'],
  [
    'a photo with one byte too much is refused',
    () => undefined,
    photo(1_048_577),
    { errorText: 'A foto selecionada é muito grande. O tamanho máximo é de 1MB' },
  ],
  ['a customer who gives up gets no message', () => undefined, undefined, undefined],
  ['a refusal is an error', () => sandbox.answer('/atualiza-foto', 500), photo(), failure],
  ['a dropped request is an error', () => sandbox.drop('/atualiza-foto'), photo(), failure],
  ['a lost answer is no error if the photo was saved', () => sandbox.lose('/atualiza-foto'), photo(), 'saved'],
])('%s', async (_, fail, croppedPhoto, expected) => {
  fail()
  const controller = new PhotoController(async () => croppedPhoto)
  expect(await controller.changePhoto('pictures')).toEqual(expected)
  // The flag must be reset after a failure too, not only after a success.
  expect(controller.isSending).toBe(false)
  expect(!!scope.userController.user!.photo).toBe(expected === 'saved')
})

test('a photo that never arrives does not count as saved because the one before it was saved', async () => {
  const controller = new PhotoController(async () => photo())
  // The service saves this photo, but the app can neither hear the answer nor look it up, so it
  // reports a failure.
  sandbox.lose('/atualiza-foto')
  sandbox.drop('/cliente/v2')
  expect(await controller.changePhoto('pictures')).toEqual(failure)
  sandbox.heal()
  // Now the account has a photo, but from the first try. Finding it must not make this dropped one
  // count as saved.
  sandbox.drop('/atualiza-foto')
  expect(await controller.changePhoto('pictures')).toEqual(failure)
})

test('the photo of a customer who has signed out meanwhile is not sent', async () => {
  // The sign-out happens during cropping, after the photo was picked and before it would be sent.
  const controller = new PhotoController(async () => {
    await scope.userController.signOut()
    return photo()
  })
  expect(await controller.changePhoto('photo')).toBeUndefined()
  expect(ana.record.foto).toBe('')
})

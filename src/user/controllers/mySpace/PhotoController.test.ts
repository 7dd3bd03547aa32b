import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { pickFile } from '#/platform/pickFile'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { PhotoController } from './PhotoController'

vi.mock('#/platform/pickFile')

const failure = 'Falha ao atualizar a foto do perfil'
const photo = (bytes = 9) => new File([new Uint8Array(bytes)], 'foto.jpg')
const ana = findCustomer(1001)!

beforeEach(async () => {
  ana.record.foto = ''
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  vi.mocked(pickFile).mockResolvedValue(photo())
})

test.each([
  ['a photo that the service takes', () => undefined, photo(), ''],
  ['one byte too much', () => undefined, photo(1_048_577), 'A foto selecionada é muito grande. O tamanho máximo é de 1MB'],
  ['a customer who thinks better of it', () => undefined, undefined, undefined],
  ['a refusal', () => sandbox.answer('/atualiza-foto', 500), photo(), failure],
  ['a dropped request', () => sandbox.drop('/atualiza-foto'), photo(), failure],
  ['a lost answer', () => sandbox.lose('/atualiza-foto'), photo(), ''],
])('%s', async (_, fail, part, outcome) => {
  fail()
  const controller = new PhotoController(async () => part)
  expect(await controller.changePhoto('pictures')).toBe(outcome)
  expect(controller.isSending).toBe(false)
  expect(!!scope.userController.user!.photo).toBe(outcome === '')
})

test('a photo that never arrives is not told to be there because the one before it was', async () => {
  const controller = new PhotoController(async () => photo())
  sandbox.lose('/atualiza-foto')
  sandbox.drop('/cliente/v2')
  expect(await controller.changePhoto('pictures')).toBe(failure)
  sandbox.heal()
  sandbox.drop('/atualiza-foto')
  expect(await controller.changePhoto('pictures')).toBe(failure)
})

test('nothing is sent for whoever has signed out meanwhile', async () => {
  const controller = new PhotoController(async () => {
    await scope.userController.signOut()
    return photo()
  })
  expect(await controller.changePhoto('photo')).toBeUndefined()
  expect(ana.record.foto).toBe('')
})

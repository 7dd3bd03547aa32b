/*
 * Runs the join and leave flow against the sandbox service with a real `UserController` in
 * `scope`. Before each test, customer 1001 is restored from a copy and signed in. Tests then make
 * the sandbox refuse, lose or drop requests, and compare `isAffiliate` with the error in
 * `snackbarMessage`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { snackbarMessage } from '#/core/OurSnackbar'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { AffiliateProgramController } from './AffiliateProgramController'

const ana = findCustomer(1001)!
const before = structuredClone(ana)

beforeEach(async () => {
  // Needs a new copy each time: assigning `before` itself would share nested objects such as
  // `record` with `ana`, so a change in one test would reach the next.
  Object.assign(ana, structuredClone(before))
  snackbarMessage.value = undefined
  scope.userController = new UserController()
  // Must finish before a controller is created or used, because both the constructor and
  // `joinOrLeaveProgram` read `scope.userController.user`.
  await scope.userController.signIn(1001)
})

test('a customer who never was an affiliate joins at the first try, and leaves again', async () => {
  const { joinOrLeaveProgram } = new AffiliateProgramController(1001)
  await joinOrLeaveProgram(true)
  expect(scope.userController.user).toMatchObject({ isAffiliate: true, affiliatePartnerId: expect.stringMatching(/./) })
  // a customer who is no longer an active partner has left, even if the terms can't be cancelled
  sandbox.answer('/remover-aceite-filiado', 500)
  await joinOrLeaveProgram(false)
  expect(scope.userController.user!.isAffiliate).toBe(false)
  expect(snackbarMessage.value).toBeUndefined()
})

test.each([
  ['lost answers', () => sandbox.lose('filiado'), true],
  ['dropped requests', () => sandbox.drop('filiado'), false],
  ['terms that could not be accepted', () => sandbox.answer('/privacidade/afiliado', 500), false],
])('after %s an error is shown only if the customer did not join', async (_, fail, isJoined) => {
  // A lost answer still counts as joined, because `sendAndVerify` asks whether the change was
  // applied. If only the terms fail, the customer is already an active partner, but `isAffiliate`
  // also needs the consents and stays false.
  fail()
  const controller = new AffiliateProgramController(1001)
  await controller.joinOrLeaveProgram(true)
  expect(controller.isChanging).toBe(false)
  expect(scope.userController.user!.isAffiliate).toBe(isJoined)
  expect(!!snackbarMessage.value?.isError).toBe(!isJoined)
})

test('if the service does not end the partnership, the customer stays an affiliate and can try again', async () => {
  const { joinOrLeaveProgram } = new AffiliateProgramController(1001)
  await joinOrLeaveProgram(true)
  // Ending the partnership is the first step of leaving, so its failure returns before the terms
  // are touched.
  sandbox.answer('/vincular-filiado', 500)
  await joinOrLeaveProgram(false)
  expect(snackbarMessage.value).toMatchObject({ isError: true })
  expect(scope.userController.user!.isAffiliate).toBe(true)
})

test('an affiliate is not asked to join while their consents can not be loaded', async () => {
  const elisa = 1006
  scope.userController = new UserController()
  sandbox.answer('/privacidade', 500)
  await scope.userController.signIn(elisa)
  const controller = new AffiliateProgramController(elisa)
  await vi.waitFor(() => expect(controller.failure).toBeDefined())
  expect(controller.value).toBeUndefined()
  sandbox.heal()
  await controller.load()
  expect(controller.failure).toBeUndefined()
  expect(scope.userController.user!.isAffiliate).toBe(true)
})

test('a customer who has signed out meanwhile does not join', async () => {
  const controller = new AffiliateProgramController(1001)
  await scope.userController.signIn(1006)
  // The controller still belongs to 1001 while 1006 is signed in, so it returns before sending
  // anything.
  await controller.joinOrLeaveProgram(true)
  expect(ana.record).not.toHaveProperty('parceiroAtivo', true)
})

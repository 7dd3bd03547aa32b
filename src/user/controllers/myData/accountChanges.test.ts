/*
 * Checks that changes to a customer's own data end up in the sandbox's record, and that the result
 * tells the truth when an answer gets lost or a request never arrives. The tests sign in through a
 * new `UserController`, call the functions from `accountChanges`, then compare their result with
 * the record that the sandbox itself uses. Because that record is shared, the tests can also edit
 * it directly, as if another phone had changed it.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserController } from '#/user/controllers/UserController'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { type Customer, findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { changeEmailIfFree, changePersonalData, createOwnPasswordChanger } from './accountChanges'

const ana = findCustomer(1001)!
/**
 * A deep copy, because the sandbox changes `ana` and its nested record in place.
 */
const before = structuredClone(ana)

async function signIn({ record }: Customer = ana) {
  scope.userController = new UserController()
  await scope.userController.signIn(record.codCliente)
  return scope.userController.user!
}

// Assign to the same object, since the sandbox keeps using it. Clone `before` again, or the first
// test's changes would get into the copy. Only Ana is restored: the customers 1002 and 1011 keep
// what their tests change.
beforeEach(() => {
  Object.assign(ana, structuredClone(before))
})

/**
 * The last value tells whether the service has saved the change. It has if only the answer is
 * lost, so the customer must not hear of a failure then.
 */
const failures: [string, () => void, isDone: boolean][] = [
  ['a lost answer', () => sandbox.lose('PUT'), true],
  ['a dropped request', () => sandbox.drop('PUT'), false],
  ['a failing service', () => sandbox.answer('PUT', 500), false],
]

test.each(failures)('after %s the customer hears whether the change was saved', async (_, fail, isDone) => {
  const user = await signIn()
  fail()
  expect(await changeEmailIfFree(user, ' ana.lima@torvale.sandbox ')).toMatchObject({ isDone })
  const expectedEmail = isDone ? 'ana.lima@torvale.sandbox' : before.record.email
  // `changeEmailIfFree` doesn't wait for `updateUser`, so the signed-in user may get the new
  // address a little later than the result.
  await vi.waitFor(() => expect(scope.userController.user?.email).toBe(expectedEmail))
  expect(await changePersonalData(user, { phone: '(11) 912345678' })).toMatchObject({ isDone })
})

test('a CPF counts as saved only if the service has saved it', async () => {
  const iara = findCustomer(1011)!
  const user = await signIn(iara)
  const add = () => changePersonalData(user, { document: '111.444.777-35' })
  sandbox.answer('PUT', 500)
  expect(await add()).toMatchObject({ isDone: false, message: 'Falha ao altualizar dados do cliente' })
  // The service now saves the CPF and only its answer is missing. It receives the digits alone, so
  // 111.444.777-35 is stored as 11144477735.
  sandbox.lose('PUT')
  expect(await add()).toMatchObject({ isDone: true, message: 'Dados alterados com sucesso' })
  expect(iara.record.cpfCnpj).toBe('11144477735')
})

test('a new password signs the customer out on all phones, even if the answer gets lost', async () => {
  const user = await signIn()
  const fetchKeys = () => ClientRepository.getDeviceKeys(1001)
  // Wait until the sign-in has registered a device. Otherwise the empty list at the end would
  // prove nothing.
  await vi.waitFor(async () => expect(await fetchKeys()).not.toHaveLength(0))
  // Each call makes a new changer, so no try can build on an earlier one. The spaces around the
  // new password must be removed before it is saved.
  const change = (current: string) => createOwnPasswordChanger(user)(current, ' Bancada@77 ')

  sandbox.drop('/cliente/senha')
  expect(await change(before.password)).toMatchObject({ isDone: false, message: 'Falha ao alterar senha' })
  sandbox.heal()
  expect(await change('errada')).toMatchObject({ isDone: false, message: 'Senha atual inválida' })
  // A refused or dropped change must not end any sign-in.
  expect(await fetchKeys()).not.toHaveLength(0)

  const { fetch } = sandbox
  // Only the next request gets this 502, and only after the service has handled it. Later requests
  // work again, so the app can find out that the password has changed.
  vi.spyOn(sandbox, 'fetch').mockImplementationOnce(async request => {
    await fetch(request)
    return new Response('', { status: 502 })
  })
  expect(await change(before.password)).toMatchObject({ isDone: true })
  expect(ana.password).toBe('Bancada@77')
  // The changer starts the sign-out and the alert without waiting for them, so both may finish
  // after its result.
  await vi.waitFor(async () => expect(await fetchKeys()).toEqual([]))
  await vi.waitFor(() => expect(ana.notifications[0]).toMatchObject({ title: 'Alerta de segurança' }))
})

test('if the answer to a new password got lost, the next try still accepts the old one as proof, but no wrong one', async () => {
  // All three tries use the same changer, because the next try has to know about the one whose
  // result was unclear.
  const change = createOwnPasswordChanger(await signIn())
  sandbox.lose('PUT')
  expect(await change(before.password, 'Bancada@77')).toMatchObject({ isDone: false })
  sandbox.heal()
  expect(ana.password).toBe('Bancada@77')
  expect(await change('errada', 'Bancada@88')).toMatchObject({ isDone: false })
  // The account's password is already Bancada@77 here, yet the customer can only be sure of the
  // old one, so that must still be accepted.
  expect(await change(before.password, 'Bancada@88')).toMatchObject({ isDone: true })
  expect(ana.password).toBe('Bancada@88')
})

test('the e-mail address of another account is refused, but the own one can be changed to capital letters', async () => {
  const user = await signIn()
  expect(await changeEmailIfFree(user, 'bruno@torvale.sandbox')).toBeUndefined()
  // The check finds only Ana's own account, but the typed text differs from the shown address. It
  // therefore doesn't count as unchanged and is sent.
  expect(await changeEmailIfFree(user, 'Ana@torvale.sandbox')).toMatchObject({ isDone: true })
  expect(ana.record.email).toBe('Ana@torvale.sandbox')
})

test('after a lost answer the customer can return to the old e-mail address, but an unchanged address is not sent', async () => {
  const user = await signIn()
  // A separate object keeps the address that the page shows, whatever happens to the signed-in
  // user.
  const shownUser = { idClient: user.idClient, email: user.email }
  expect(await changeEmailIfFree(shownUser, user.email)).toBeUndefined()
  sandbox.lose('/cliente/email')
  // With this request dropped as well, the app can't confirm the change, so it reports a failure
  // although the new address is saved.
  sandbox.drop('/cliente/v2')
  expect(await changeEmailIfFree(shownUser, 'ana.nova@torvale.sandbox')).toMatchObject({ isDone: false })
  expect(ana.record.email).toBe('ana.nova@torvale.sandbox')
  sandbox.heal()
  // The typed address equals the shown one but no longer belongs to the account, so it must be
  // sent. Comparing it with `shownEmail` alone would skip it.
  expect(await changeEmailIfFree(shownUser, shownUser.email)).toMatchObject({ isDone: true })
  expect(ana.record.email).toBe(shownUser.email)
})

test('of two new e-mail addresses the later one wins, even if the check of the first one takes longer', async () => {
  const user = await signIn()
  const release = sandbox.hold('POST https://client.sandbox/cliente/email')
  // Both calls start at once, but share a queue for this customer. The second one's check begins
  // only after the first change is finished, so ana.dois is sent last.
  const changes = [changeEmailIfFree(user, 'ana.um@torvale.sandbox'), changeEmailIfFree(user, 'ana.dois@torvale.sandbox')]
  await release()
  await Promise.all(changes)
  expect(ana.record.email).toBe('ana.dois@torvale.sandbox')
})

test('a change of the name keeps a phone number that was changed on another phone', async () => {
  const user = await signIn()
  // Stands for a change on another phone: `user` was loaded before it and still has the old
  // number. Sending that number along with the name would undo the change.
  Object.assign(ana.record, { ddd: '92', telefone: '988776655' })
  await changePersonalData(user, { name: 'Ana Lima' })
  expect(ana.record).toMatchObject({ nomeRazaoSocial: 'Ana Lima', ddd: '92', telefone: '988776655' })
  // the old number counts as a change too if the customer has typed it
  await changePersonalData(user, { phone: user.phonePersonalized })
  expect(ana.record).toMatchObject({ nomeRazaoSocial: 'Ana Lima', ddd: user.ddd, telefone: user.phone })
})

test("a buyer changes their own name, not the company's; an unchanged name keeps its accents", async () => {
  const marcos = findCustomer(1002)!
  // Customer 1002 is a company, so the typed name belongs in `nomeComprador` and this one must
  // stay as it is.
  const { nomeRazaoSocial } = marcos.record
  const user = await signIn(marcos)
  await changePersonalData(user, { name: 'José Pereira', phone: '(19) 32345678' })
  expect(marcos.record).toMatchObject({ nomeRazaoSocial, nomeComprador: 'Jose Pereira', cpfCnpj: '18276450000177' })

  // Set this before the sign-in, so that the app loads the name with its accents.
  ana.record.nomeRazaoSocial = 'Ana Conceição de Souza Lima'
  const person = await signIn()
  await changePersonalData(person, { phone: '(11) 912345678' })
  expect(ana.record).toMatchObject({ nomeRazaoSocial: 'Ana Conceição de Souza Lima', telefone: '912345678' })
})

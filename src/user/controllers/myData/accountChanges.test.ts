import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserController } from '#/user/controllers/UserController'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { type Customer, findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { changeData, changeEmail, prepareOwnPasswordChange } from './accountChanges'

const ana = findCustomer(1001)!
const before = structuredClone(ana)

async function signedIn({ record }: Customer = ana) {
  scope.userController = new UserController()
  await scope.userController.signIn(record.codCliente)
  return scope.userController.user!
}

beforeEach(() => {
  Object.assign(ana, structuredClone(before))
})

const failures: [string, () => void, isDone: boolean][] = [
  ['a lost answer', () => sandbox.lose('PUT'), true],
  ['a dropped request', () => sandbox.drop('PUT'), false],
  ['a failing service', () => sandbox.answer('PUT', 500), false],
]

test.each(failures)('%s: the customer hears what holds', async (_, fail, isDone) => {
  const user = await signedIn()
  fail()
  expect(await changeEmail(user, ' ana.lima@torvale.sandbox ')).toMatchObject({ isDone })
  const shown = isDone ? 'ana.lima@torvale.sandbox' : before.record.email
  await vi.waitFor(() => expect(scope.userController.user?.email).toBe(shown))
  expect(await changeData(user, { phone: '(11) 912345678' })).toMatchObject({ isDone })
})

test('a CPF that the service did not keep is not said to be saved', async () => {
  const iara = findCustomer(1011)!
  const user = await signedIn(iara)
  const add = () => changeData(user, { document: '111.444.777-35' })
  sandbox.answer('PUT', 500)
  expect(await add()).toMatchObject({ isDone: false, message: 'Falha ao altualizar dados do cliente' })
  sandbox.lose('PUT')
  expect(await add()).toMatchObject({ isDone: true, message: 'Dados alterados com sucesso' })
  expect(iara.record.cpfCnpj).toBe('11144477735')
})

test('a new password signs everyone out, also when the service did not get to say so', async () => {
  const user = await signedIn()
  const keys = () => ClientRepository.getDeviceKeys(1001)
  await vi.waitFor(async () => expect(await keys()).not.toHaveLength(0))
  const change = (current: string) => prepareOwnPasswordChange(user)(current, ' Bancada@77 ')

  sandbox.drop('/cliente/senha')
  expect(await change(before.password)).toMatchObject({ isDone: false, message: 'Falha ao alterar senha' })
  sandbox.heal()
  expect(await change('errada')).toMatchObject({ isDone: false, message: 'Senha atual inválida' })
  expect(await keys()).not.toHaveLength(0)

  const { fetch } = sandbox
  vi.spyOn(sandbox, 'fetch').mockImplementationOnce(async request => {
    await fetch(request)
    return new Response('', { status: 502 })
  })
  expect(await change(before.password)).toMatchObject({ isDone: true })
  expect(ana.password).toBe('Bancada@77')
  await vi.waitFor(async () => expect(await keys()).toEqual([]))
  await vi.waitFor(() => expect(ana.notifications[0]).toMatchObject({ title: 'Alerta de segurança' }))
})

test('a new password that arrived though nobody could tell is no wrong one at the next try', async () => {
  const change = prepareOwnPasswordChange(await signedIn())
  sandbox.lose('PUT')
  expect(await change(before.password, 'Bancada@77')).toMatchObject({ isDone: false })
  sandbox.heal()
  expect(ana.password).toBe('Bancada@77')
  expect(await change('errada', 'Bancada@88')).toMatchObject({ isDone: false })
  expect(await change(before.password, 'Bancada@88')).toMatchObject({ isDone: true })
  expect(ana.password).toBe('Bancada@88')
})

test('an address of somebody else is not asked for, the own one in other letters is', async () => {
  const user = await signedIn()
  expect(await changeEmail(user, 'bruno@torvale.sandbox')).toBeUndefined()
  expect(await changeEmail(user, 'Ana@torvale.sandbox')).toMatchObject({ isDone: true })
  expect(ana.record.email).toBe('Ana@torvale.sandbox')
})

test('an address that was given up unheard is taken back; the one that holds is not asked for', async () => {
  const user = await signedIn()
  const shown = { idClient: user.idClient, email: user.email }
  expect(await changeEmail(shown, user.email)).toBeUndefined()
  sandbox.lose('/cliente/email')
  sandbox.drop('/cliente/v2')
  expect(await changeEmail(shown, 'ana.nova@torvale.sandbox')).toMatchObject({ isDone: false })
  expect(ana.record.email).toBe('ana.nova@torvale.sandbox')
  sandbox.heal()
  expect(await changeEmail(shown, shown.email)).toMatchObject({ isDone: true })
  expect(ana.record.email).toBe(shown.email)
})

test('of two new addresses the later one holds, though the question about the first takes longer', async () => {
  const user = await signedIn()
  const release = sandbox.hold('POST https://client.sandbox/cliente/email')
  const changes = [changeEmail(user, 'ana.um@torvale.sandbox'), changeEmail(user, 'ana.dois@torvale.sandbox')]
  await release()
  await Promise.all(changes)
  expect(ana.record.email).toBe('ana.dois@torvale.sandbox')
})

test('what was changed on another phone meanwhile stays, whichever field was touched here', async () => {
  const user = await signedIn()
  Object.assign(ana.record, { ddd: '92', telefone: '988776655' })
  await changeData(user, { name: 'Ana Lima' })
  expect(ana.record).toMatchObject({ nomeRazaoSocial: 'Ana Lima', ddd: '92', telefone: '988776655' })
  // the number from before counts too, once it is typed
  await changeData(user, { phone: user.phonePersonalized })
  expect(ana.record).toMatchObject({ nomeRazaoSocial: 'Ana Lima', ddd: user.ddd, telefone: user.phone })
})

test("a company's buyer changes the own name, not the company's; a name that nobody touched goes back whole", async () => {
  const marcos = findCustomer(1002)!
  const { nomeRazaoSocial } = marcos.record
  const user = await signedIn(marcos)
  await changeData(user, { name: 'José Pereira', phone: '(19) 32345678' })
  expect(marcos.record).toMatchObject({ nomeRazaoSocial, nomeComprador: 'Jose Pereira', cpfCnpj: '18276450000177' })

  ana.record.nomeRazaoSocial = 'Ana Conceição de Souza Lima'
  const person = await signedIn()
  await changeData(person, { phone: '(11) 912345678' })
  expect(ana.record).toMatchObject({ nomeRazaoSocial: 'Ana Conceição de Souza Lima', telefone: '912345678' })
})

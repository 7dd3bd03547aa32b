import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { snackbarMessage } from '#/core/OurSnackbar'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { UserController } from '#/user/controllers/UserController'
import * as devices from '#/user/repository/devices'
import { findByDocument, findCustomer } from '#sandbox/client/customers'
import { mailbox } from '#sandbox/client/mailbox'
import { issueToken } from '#sandbox/client/socialProvider'
import { sandbox } from '#sandbox/index'
import { LoginController } from './LoginController'
import { passwordLock } from './passwordLock'

const password = 'Oficina#2026'
let token: string | undefined
vi.mock('#/platform/socialSignIn', () => ({ socialSignIn: async () => token }))

beforeEach(() => {
  scope.userController = new UserController()
  localStorage.clear()
})

const code = () => scope.userController.user?.idClient

function visit(firstStep: 'entry' | 'accountType' = 'entry') {
  const close = vi.fn()
  return { close, login: new LoginController(firstStep, close) }
}

async function atPassword(text = 'ana@torvale.sandbox') {
  const { close, login } = visit()
  await login.findAccounts(text)
  expect(login.step).toBe('password')
  return { close, login }
}

test.each(['ana@torvale.sandbox', ' ANA@torvale.sandbox ', ' 529 982 247-25 '])(
  '%s and the password open the account',
  async text => {
    const { close, login } = await atPassword(text)
    await login.signInWithPassword(password)
    expect(code()).toBe(1001)
    expect(close).toHaveBeenCalled()
  },
)

test('several accounts are to choose from, an unknown one is told', async () => {
  const { login } = visit()
  await login.findAccounts('ninguem@torvale.sandbox')
  expect(login).toMatchObject({ step: 'entry', fieldError: 'Não encontramos uma conta com esses dados.' })
  await login.findAccounts('fabio@torvale.sandbox')
  expect(login.step).toBe('accounts')
  login.chooseAccount(login.accounts[1]!)
  await login.signInWithPassword(password)
  expect(code()).toBe(1008)
})

test.each([[404, { message: 'Não encontrado' }], [204], [200, { results: null }], [200, []]])(
  'nobody has the e-mail: %i says so too',
  async (status, body?: unknown) => {
    const { login } = visit()
    sandbox.answer('/cliente/email', status, body)
    await login.findAccounts('ana@torvale.sandbox')
    expect(login.fieldError).toBe('Não encontramos uma conta com esses dados.')
  },
)

test('the accounts may come in pages', async () => {
  const accounts = [{ codCliente: 1001, nome: 'Ana', email: 'ana@torvale.sandbox', tipoPessoa: 'F' }]
  sandbox.answer('/cliente/email', 200, { results: { pagina: 1, total: 1, itens: accounts } })
  const { login } = await atPassword()
  expect(login.account).toMatchObject({ code: 1001 })
})

test('a failing service never says that there is no account, nor that a password is wrong', async () => {
  const { login } = visit()
  sandbox.answer('/cliente/email', 500)
  await login.findAccounts('ana@torvale.sandbox')
  expect(login).toMatchObject({ step: 'entry', fieldError: '', isBusy: false })
  sandbox.heal()
  await login.findAccounts('ana@torvale.sandbox')
  sandbox.drop('/cliente/login')
  await login.signInWithPassword(password)
  expect(login).toMatchObject({ step: 'password', fieldError: '', isBusy: false })
  expect(code()).toBeUndefined()
})

test.each([
  ['for a minute', 61_000],
  ['no longer once the phone’s clock, which was hours ahead, is put right', -3 * 60 * 60_000],
])('after five wrong passwords the right one has to wait, on a new page too: %s', async (_, change) => {
  const { login } = await atPassword()
  for (let time = 1; time <= 5; time++) {
    expect(passwordLock.secondsLeft).toBe(0)
    await login.signInWithPassword('errada')
    expect(login.fieldError).toBe('Senha inválida.')
  }
  expect(passwordLock.secondsLeft).toBe(60)
  const again = (await atPassword()).login
  await again.signInWithPassword(password)
  expect(code()).toBeUndefined()

  vi.setSystemTime(Date.now() + change)
  await again.signInWithPassword(password)
  vi.useRealTimers()
  expect(code()).toBe(1001)
})

test('a step back, or out of the page, gives up the request under way', async () => {
  const { close, login } = await atPassword()
  sandbox.delay('/cliente/login', 20)
  const answer = login.signInWithPassword(password)
  expect(login.goBack()).toBe(true)
  expect(login).toMatchObject({ step: 'entry', isBusy: false })
  await answer
  expect(close).not.toHaveBeenCalled()
  expect(login.goBack()).toBe(false)

  token = issueToken('Google', 'ana@torvale.sandbox')
  const other = login.signInWithSocial('Google')
  login.dispose()
  await other
  expect(code()).toBeUndefined()
})

test('a weak password can be changed at once', async () => {
  const { close, login } = await atPassword('carla@torvale.sandbox')
  await login.signInWithPassword('123456')
  expect(login.step).toBe('weakPassword')
  expect(code()).toBe(1004)
  expect(login.goBack()).toBe(false)
  await login.changePassword('Bancada@77')
  expect(close).toHaveBeenCalled()
  expect(findCustomer(1004)).toMatchObject({ password: 'Bancada@77', record: { bitSenhaFraca: false } })
})

test('an access key opens its own account for ten minutes, and a new password', async () => {
  const keyOf = (email: string) => /\d{6}/.exec(mailbox.newest(email)!)![0]
  const { close, login } = await atPassword('bruno@torvale.sandbox')
  await login.sendAccessKey()
  expect(login.step).toBe('accessKey')
  const key = keyOf('bruno@torvale.sandbox')

  const stranger = (await atPassword()).login
  await stranger.signInWithAccessKey(key)
  expect(stranger.fieldError).toBe('Chave de acesso inválida.')

  vi.setSystemTime(Date.now() + 11 * 60_000)
  await login.signInWithAccessKey(key)
  expect(login.fieldError).toBe('Chave de acesso inválida.')
  await login.sendAccessKey()
  await login.signInWithAccessKey(keyOf('bruno@torvale.sandbox'))
  vi.useRealTimers()
  expect(code()).toBe(1003)
  expect(login.step).toBe('changePasswordOption')
  await login.changePassword('Bancada@77')
  expect(close).toHaveBeenCalled()
  expect(findCustomer(1003)!.password).toBe('Bancada@77')
})

test.each([
  ['is taken', 1009, () => undefined],
  ['is refused at first', 1010, () => void vi.spyOn(devices, 'deleteAllDevicesLogin').mockResolvedValueOnce(false)],
])(
  'a new password signs out whoever has the lost phone, and not the phone in hand: the strike-off %s',
  async (_, customer, fail) => {
    const owner = findCustomer(customer)!
    const keys = () => devices.getDeviceKeys(customer)
    const { login } = await atPassword(owner.record.email)
    await login.sendAccessKey()
    await login.signInWithAccessKey(/\d{6}/.exec(mailbox.newest(owner.record.email)!)![0])
    await vi.waitFor(async () => expect(await keys()).toHaveLength(3))
    fail()
    const release = sandbox.hold('/all')
    await login.changePassword('Bancada@77')
    // the app comes to the front meanwhile
    const checking = scope.userController.checkDevice()
    await release()
    await checking
    await vi.waitFor(async () => expect(await keys()).toEqual([DeviceInfo.deviceKey]))
    expect(code()).toBe(customer)
    await vi.waitFor(() => expect(owner.notifications[0]).toMatchObject({ title: 'Alerta de segurança' }))
  },
)

test('a key that was sent still opens the account after the phone has dropped the page, and the page names nobody', async () => {
  const { login } = await atPassword('bruno@torvale.sandbox')
  await login.sendAccessKey()
  const key = /\d{6}/.exec(mailbox.newest('bruno@torvale.sandbox')!)![0]
  expect(JSON.stringify({ ...localStorage })).not.toMatch(new RegExp(`${key}|bruno`, 'i'))

  const { login: next } = visit()
  expect(next).toMatchObject({ step: 'accessKey', nextKeyTime: login.nextKeyTime })
  await next.signInWithAccessKey(key)
  expect(code()).toBe(1003)
  expect(visit().login.step).toBe('entry')
})

test('a key for another account does not wait for the first one', async () => {
  const { login } = await atPassword('davi@torvale.sandbox')
  await login.sendAccessKey()
  await login.findAccounts('elisa@torvale.sandbox')
  await login.sendAccessKey()
  expect(mailbox.newest('elisa@torvale.sandbox')).toBeDefined()
})

test("a provider's token signs in once, for its own provider", async () => {
  const { close, login } = visit()
  for (token of [undefined, 'forged', issueToken('Facebook', 'ana@torvale.sandbox')]) await login.signInWithSocial('Google')
  expect(code()).toBeUndefined()
  token = issueToken('Google', 'ana@torvale.sandbox')
  await login.signInWithSocial('Google')
  expect(code()).toBe(1001)
  expect(close).toHaveBeenCalled()
})

test('a newcomer opens an account with what the provider knows, and is signed in', async () => {
  const { close, login } = visit()
  token = issueToken('Google', 'helena@torvale.sandbox')
  await login.signInWithSocial('Google')
  expect(login.step).toBe('accountType')
  login.chooseAccountType('F')
  expect(login.newAccount).toMatchObject({ name: 'Helena Castro Reis', email: 'helena@torvale.sandbox' })
  const consent = { email: true, sms: false, push: true, whatsapp: false }
  login.setNewAccountFields({
    name: 'Helena Conceição Reis',
    document: '602.140.766-50',
    phone: '(11) 987654321',
    password,
    consent,
  })

  login.setNewAccountFields({ email: 'ana@torvale.sandbox', password: 'Bancada@77' })
  await login.createAccount()
  expect(login.takenEmail).toBe('ana@torvale.sandbox')
  expect(close).not.toHaveBeenCalled()

  // the account is made, but its answer is lost
  sandbox.lose('POST https://client.sandbox/cliente/v2')
  login.setNewAccountFields({ email: 'helena@torvale.sandbox' })
  await login.createAccount()
  expect(close).toHaveBeenCalled()
  expect(scope.userController.user).toMatchObject({ name: 'Helena Conceicao Reis', phonePersonalized: '(11) 98765-4321' })
  await vi.waitFor(() =>
    expect(findCustomer(code()!)!.privacy).toMatchObject({ ...consent, termoAceite: true, termoSorteio: false }),
  )
})

test.each([
  ['name and phone', '390.533.447-05', { name: 'Vera Prates Lima', phone: '(11) 987650002' }],
  ['e-mail', '153.509.460-56', { email: 'vera.prates@torvale.sandbox' }],
  ['password', '746.971.314-01', { password: 'Bancada@88' }],
])('a new account whose answer was lost is opened as it was typed last: another %s', async (_, document, corrected) => {
  const { close, login } = visit('accountType')
  login.chooseAccountType('F')
  const email = `vera.${document.slice(0, 3)}@torvale.sandbox`
  login.setNewAccountFields({ name: 'Vera Prado Lima', document, email, phone: '(11) 987650001', password })
  sandbox.lose('POST https://client.sandbox/cliente/v2')
  sandbox.drop('/cliente/documento')
  await login.createAccount()
  sandbox.heal()
  await login.checkNewEmail()
  expect([code(), login.takenEmail]).toEqual([undefined, ''])

  login.setNewAccountFields(corrected)
  await login.createAccount()
  expect(close).toHaveBeenCalled()
  const typed = login.newAccount
  const [account, ...others] = findByDocument(document)
  expect(others).toEqual([])
  expect(account).toMatchObject({
    password: typed.password,
    record: { codCliente: code(), nomeRazaoSocial: typed.name, email: typed.email, telefone: typed.phone.slice(5) },
  })
})

test('what a newcomer has agreed to is kept, though the service has no record of it yet', async () => {
  const { login } = visit('accountType')
  login.chooseAccountType('F')
  const email = 'vera.aceite@torvale.sandbox'
  const consent = { email: true, sms: false, push: false, whatsapp: true }
  login.setNewAccountFields({
    name: 'Vera Prado Lima',
    document: '111.444.777-35',
    email,
    phone: '(11) 987650001',
    password,
    consent,
  })
  sandbox.answer('GET https://client.sandbox/cliente/', 404)
  await login.createAccount()
  await vi.waitFor(() => expect(findByDocument('11144477735')[0]!.privacy).toMatchObject({ ...consent, termoAceite: true }))
})

test('an account from before is nobody’s new one, though its password is typed', async () => {
  const { login } = visit('accountType')
  login.chooseAccountType('F')
  const ana = { document: '529.982.247-25', email: 'ana@torvale.sandbox', password }
  login.setNewAccountFields({ ...ana, name: 'Vera Prado Lima', phone: '(11) 987650001' })
  await login.createAccount()
  expect([code(), login.takenEmail]).toEqual([undefined, 'ana@torvale.sandbox'])
  expect(findCustomer(1001)!.record.nomeRazaoSocial).toBe('Ana Souza Lima')
})

test('whoever goes back while their account is being opened is told that it is there', async () => {
  const { login } = visit('accountType')
  login.chooseAccountType('F')
  const email = 'vera.volta@torvale.sandbox'
  login.setNewAccountFields({ name: 'Vera Prado Lima', document: '863.288.437-04', email, phone: '(11) 987650001', password })
  const release = sandbox.hold('POST https://client.sandbox/cliente/v2')
  const isDone = login.createAccount()
  login.goBack()
  await release()
  await isDone
  expect([code(), snackbarMessage.value?.text]).toEqual([undefined, 'Sua conta foi criada. Entre com a sua senha.'])
})

/*
 * Takes the login page's controller through signing in and creating an account against the sandbox
 * service, and checks the step it reaches, the message it shows and who is signed in. The sandbox
 * also plays the faults: answers that are replaced, delayed or lost after the service has done its
 * work. What the service has stored is read directly from its customers, since the app may not
 * have heard of it. Each test starts with a new `UserController` and an empty `localStorage`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { snackbarMessage } from '#/core/OurSnackbar'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { toPlainDocument } from '#/user/controllers/fieldValidators'
import { UserController } from '#/user/controllers/UserController'
import * as devices from '#/user/repository/devices'
import { addCustomer, findByDocument, findCustomer } from '#sandbox/client/customers'
import { mailbox } from '#sandbox/client/mailbox'
import { issueToken } from '#sandbox/client/socialProvider'
import { sandbox } from '#sandbox/index'
import { LoginController } from './LoginController'
import { passwordLock } from './passwordLock'

const password = 'Oficina#2026'
let token: string | undefined
// The mock reads `token` when it is called, so a test can set another one before each social
// sign-in.
vi.mock('#/platform/socialSignIn', () => ({ requestSocialToken: async () => token }))

beforeEach(() => {
  scope.userController = new UserController()
  localStorage.clear()
})

const getSignedInCode = () => scope.userController.user?.idClient

function openLogin(firstStep: 'entry' | 'accountType' = 'entry') {
  // The controller calls `close` when the sign-in is finished. The tests use this to tell success
  // from a page that stays open.
  const close = vi.fn()
  return { close, login: new LoginController(firstStep, close) }
}

async function openPasswordStep(text = 'ana@torvale.sandbox') {
  const { close, login } = openLogin()
  await login.findAccountsAndOpenStep(text)
  // An e-mail address with one account leads straight to the password. Checking it here makes a
  // failed search show up at once, not later as a failed sign-in.
  expect(login.step).toBe('password')
  return { close, login }
}

// Blanks around the text, capitals, blanks in place of dots and a pasted "CPF:" must all lead to
// the same account, 1001.
test.each(['ana@torvale.sandbox', ' ANA@torvale.sandbox ', ' 529 982 247-25 ', 'CPF: 529.982.247-25'])(
  'a customer signs in with "%s" and the password',
  async text => {
    const { close, login } = await openPasswordStep(text)
    await login.signInWithPassword(password)
    expect(getSignedInCode()).toBe(1001)
    expect(close).toHaveBeenCalled()
  },
)

test('the customer chooses between several accounts, or hears that there is none', async () => {
  const { login } = openLogin()
  await login.findAccountsAndOpenStep('ninguem@torvale.sandbox')
  expect(login).toMatchObject({ step: 'entry', fieldError: 'Não encontramos uma conta com esses dados.' })
  await login.findAccountsAndOpenStep('fabio@torvale.sandbox')
  expect(login.step).toBe('accounts')
  // Two accounts share this address. The second is chosen, because a controller that took the
  // first one regardless would otherwise pass.
  login.chooseAccount(login.accounts[1]!)
  await login.signInWithPassword(password)
  expect(getSignedInCode()).toBe(1008)
})

// The service has several ways to say no: an error status with a JSON body, an empty answer, or a
// success without a result. They must end in the same message.
test.each([
  [404, { message: 'Não encontrado' }],
  [400, { message: 'E-mail não cadastrado' }],
  [422, { results: { response: false } }],
  [204],
  [200, { results: null }],
  [200, []],
])('the answer %i means that nobody has this e-mail address', async (status, body?: unknown) => {
  const { login } = openLogin()
  sandbox.answer('/cliente/email', status, body)
  await login.findAccountsAndOpenStep('ana@torvale.sandbox')
  expect(login.fieldError).toBe('Não encontramos uma conta com esses dados.')
})

test('a list of accounts that comes as a page of results is read too', async () => {
  const accounts = [{ codCliente: 1001, nome: 'Ana', email: 'ana@torvale.sandbox', tipoPessoa: 'F' }]
  // The accounts are one level deeper than usual here, in `itens` within `results`.
  sandbox.answer('/cliente/email', 200, { results: { pagina: 1, total: 1, itens: accounts } })
  const { login } = await openPasswordStep()
  expect(login.account).toMatchObject({ code: 1001 })
})

test('if a request fails, the customer does not hear that there is no account or that the password is wrong', async () => {
  const { login } = openLogin()
  // The status alone doesn't decide. A 400 with the JSON message 'E-mail não cadastrado' means
  // that there is no account, but a 400 with an HTML page is a failure, so `fieldError` stays
  // empty and the customer can try again.
  for (const [status, body] of [[500], [403, { message: 'Forbidden' }], [400, '<html>Bad Request</html>']] as const) {
    sandbox.answer('/cliente/email', status, body)
    await login.findAccountsAndOpenStep('ana@torvale.sandbox')
    expect(login).toMatchObject({ step: 'entry', fieldError: '', isBusy: false })
  }
  sandbox.heal()
  await login.findAccountsAndOpenStep('ana@torvale.sandbox')
  sandbox.drop('/cliente/login')
  await login.signInWithPassword(password)
  // The password step stays open without a message at the field, and `isBusy` is false again, so
  // the customer can repeat the attempt.
  expect(login).toMatchObject({ step: 'password', fieldError: '', isBusy: false })
  expect(getSignedInCode()).toBeUndefined()
})

// 61 s is just more than the lock's 60 s. The second row sets the clock back by three hours: a
// lock that only compared the time with its planned end would then last three hours longer.
test.each([
  ['for a minute', 61_000],
  ['until the phone’s clock, which was hours ahead, is corrected', -3 * 60 * 60_000],
])('after five wrong passwords even the right one is refused, also on a new page: %s', async (_, passedTime) => {
  const { login } = await openPasswordStep()
  for (let attempt = 1; attempt <= 5; attempt++) {
    // This runs before each of the five attempts, so it also proves that four wrong passwords
    // don't lock anything yet.
    expect(passwordLock.secondsLeft).toBe(0)
    await login.signInWithPassword('errada')
    expect(login.fieldError).toBe('Senha inválida.')
  }
  expect(passwordLock.secondsLeft).toBe(60)
  // A second controller meets the same lock, because `passwordLock` is shared and not part of one
  // page.
  const nextLogin = (await openPasswordStep()).login
  await nextLogin.signInWithPassword(password)
  expect(getSignedInCode()).toBeUndefined()

  // Without fake timers, `vi.setSystemTime` changes only the date. Timeouts and the sandbox's
  // requests go on in real time, so the next sign-in can still be awaited.
  vi.setSystemTime(Date.now() + passedTime)
  await nextLogin.signInWithPassword(password)
  vi.useRealTimers()
  expect(getSignedInCode()).toBe(1001)
})

test('if the customer goes back or closes the page, the running request no longer signs them in', async () => {
  const { close, login } = await openPasswordStep()
  sandbox.delay('/cliente/login', 20)
  // Not awaited yet: the customer must go back while the request is still running.
  const answer = login.signInWithPassword(password)
  expect(login.goBack()).toBe(true)
  expect(login).toMatchObject({ step: 'entry', isBusy: false })
  await answer
  expect(close).not.toHaveBeenCalled()
  // `goBack` returns true if it has moved to an earlier step. At the first step there is none, so
  // it returns false and the page itself can be left.
  expect(login.goBack()).toBe(false)

  token = issueToken('Google', 'ana@torvale.sandbox')
  const other = login.signInWithSocial('Google')
  // The same with a closed page: the token is valid and would sign the customer in, but the answer
  // arrives after `dispose`.
  login.dispose()
  await other
  expect(getSignedInCode()).toBeUndefined()
})

// None of these answers contains a clear confirmation. Any of them still opens the step for the
// key: otherwise a customer who has received the message could not type it.
test.each([[201], [204], [200, {}], [200, { message: 'Chave enviada' }]])(
  'the answer %i %j to the request for an access key means that it was sent',
  async (status, body?: unknown) => {
    const { login } = await openPasswordStep()
    sandbox.answer('/cliente/chave-acesso', status, body)
    await login.openAccessKeyStep()
    expect(login.step).toBe('accessKey')
    // but an answer without a clear yes signs nobody in
    await login.signInWithAccessKey('123456')
    await login.signInWithPassword(password)
    expect(login.step).toBe('accessKey')
  },
)

test('a customer with a weak password can change it right after the sign-in', async () => {
  const { close, login } = await openPasswordStep('carla@torvale.sandbox')
  await login.signInWithPassword('123456')
  // The customer is already signed in at this step, and the new password is only an offer. That is
  // why `goBack` refuses to return to the password.
  expect(login.step).toBe('weakPassword')
  expect(getSignedInCode()).toBe(1004)
  expect(login.goBack()).toBe(false)
  await login.changePasswordAndClose('Bancada@77')
  expect(close).toHaveBeenCalled()
  expect(findCustomer(1004)).toMatchObject({ password: 'Bancada@77', record: { bitSenhaFraca: false } })
})

test('an access key opens only its own account, for ten minutes, and lets the customer choose a new password', async () => {
  const readKey = (email: string) => /\d{6}/.exec(mailbox.newest(email)!)![0]
  const { close, login } = await openPasswordStep('bruno@torvale.sandbox')
  await login.openAccessKeyStep()
  expect(login.step).toBe('accessKey')
  const key = readKey('bruno@torvale.sandbox')

  // Ana's page gets Bruno's key. It is still fresh at this point, so it can only be refused
  // because it belongs to another account.
  const otherLogin = (await openPasswordStep()).login
  await otherLogin.signInWithAccessKey(key)
  expect(otherLogin.fieldError).toBe('Chave de acesso inválida.')

  // Eleven minutes are just beyond the ten for which a key works.
  vi.setSystemTime(Date.now() + 11 * 60_000)
  await login.signInWithAccessKey(key)
  expect(login.fieldError).toBe('Chave de acesso inválida.')
  await login.openAccessKeyStep()
  // The mailbox is read again, because the second request has sent a new key and `key` still holds
  // the expired one.
  await login.signInWithAccessKey(readKey('bruno@torvale.sandbox'))
  vi.useRealTimers()
  expect(getSignedInCode()).toBe(1003)
  expect(login.step).toBe('changePasswordOption')
  await login.changePasswordAndClose('Bancada@77')
  expect(close).toHaveBeenCalled()
  expect(findCustomer(1003)!.password).toBe('Bancada@77')
})

// `fail` prepares the fault of a row. In the second, the first attempt to delete the devices
// reports false, and only a repetition can bring the expected end.
test.each([
  ['works', 1009, () => undefined],
  ['works only at the second try', 1010, () => void vi.spyOn(devices, 'deleteAllDevicesLogin').mockResolvedValueOnce(false)],
])(
  'a new password signs the customer out on all other phones, but not on this one: the request %s',
  async (_, customer, fail) => {
    const owner = findCustomer(customer)!
    const fetchKeys = () => devices.getDeviceKeys(customer)
    const { login } = await openPasswordStep(owner.record.email)
    await login.openAccessKeyStep()
    await login.signInWithAccessKey(/\d{6}/.exec(mailbox.newest(owner.record.email)!)![0])
    // Three keys must be registered first. Otherwise the single key at the end wouldn't show that
    // other phones were signed out.
    await vi.waitFor(async () => expect(await fetchKeys()).toHaveLength(3))
    // The fault is set up only now, after the sign-in, so that nothing earlier uses up the one
    // false result.
    fail()
    // Holds back the request that deletes the devices, so that the check below starts while the
    // deletion is still under way. If the two got in each other's way, this phone could lose its
    // own key or its customer.
    const release = sandbox.hold('/all')
    await login.changePasswordAndClose('Bancada@77')
    // this runs when the customer returns to the app
    const checking = scope.userController.syncDeviceWithService()
    await release()
    await checking
    await vi.waitFor(async () => expect(await fetchKeys()).toEqual([DeviceInfo.deviceKey]))
    expect(getSignedInCode()).toBe(customer)
    await vi.waitFor(() => expect(owner.notifications[0]).toMatchObject({ title: 'Alerta de segurança' }))
  },
)

test('a sent access key still works after the phone has ended the app, and what the phone stores about it is unreadable', async () => {
  const { login } = await openPasswordStep('bruno@torvale.sandbox')
  await login.openAccessKeyStep()
  const key = /\d{6}/.exec(mailbox.newest('bruno@torvale.sandbox')!)![0]
  // Copies the whole storage into one text and looks for the key or the customer's name in it, in
  // capitals or not.
  expect(JSON.stringify({ ...localStorage })).not.toMatch(new RegExp(`${key}|bruno`, 'i'))

  const { login: nextLogin } = openLogin()
  // The new page opens at the key without a search for the account, and it keeps the time from
  // which another key may be requested: reopening the page doesn't shorten the wait.
  expect(nextLogin).toMatchObject({ step: 'accessKey', nextKeyTime: login.nextKeyTime })
  await nextLogin.signInWithAccessKey(key)
  expect(getSignedInCode()).toBe(1003)
  // A used key is forgotten, so the next page starts from the beginning.
  expect(openLogin().login.step).toBe('entry')
})

test('the customer can request a key for another account at once', async () => {
  // The wait between two keys belongs to an account: the one sent to Davi must not hold up
  // Elisa's, which is requested right after it on the same page.
  const { login } = await openPasswordStep('davi@torvale.sandbox')
  await login.openAccessKeyStep()
  await login.findAccountsAndOpenStep('elisa@torvale.sandbox')
  await login.openAccessKeyStep()
  expect(mailbox.newest('elisa@torvale.sandbox')).toBeDefined()
})

test('a social login accepts only a valid token of the same provider', async () => {
  const { close, login } = openLogin()
  // The loop assigns to the shared `token` that the mock returns: none at all, an invented one,
  // and a genuine one that another provider has issued for the same address.
  for (token of [undefined, 'forged', issueToken('Facebook', 'ana@torvale.sandbox')]) await login.signInWithSocial('Google')
  expect(getSignedInCode()).toBeUndefined()
  token = issueToken('Google', 'ana@torvale.sandbox')
  await login.signInWithSocial('Google')
  expect(getSignedInCode()).toBe(1001)
  expect(close).toHaveBeenCalled()
})

test('a new customer creates an account with the data of their social login, and is signed in', async () => {
  const { close, login } = openLogin()
  token = issueToken('Google', 'helena@torvale.sandbox')
  await login.signInWithSocial('Google')
  // The token is valid, but its address has no account yet. So the page goes on to create one,
  // with the name and address from the token already filled in.
  expect(login.step).toBe('accountType')
  login.chooseAccountTypeAndOpenForm('F')
  expect(login.newAccount).toMatchObject({ name: 'Helena Castro Reis', email: 'helena@torvale.sandbox' })
  const consent = { email: true, sms: false, push: true, whatsapp: false }
  login.setNewAccountFields({
    name: 'Helena Conceição Reis',
    document: '602.140.766-50',
    phone: '(11) 987654321',
    password,
    consent,
  })

  // This address belongs to Ana. The attempt must end with a hint at the field, and the page must
  // stay open with the typed data.
  login.setNewAccountFields({ email: 'ana@torvale.sandbox', password: 'Bancada@77' })
  await login.createAccountAndSignIn()
  expect(login.takenEmail).toBe('ana@torvale.sandbox')
  expect(close).not.toHaveBeenCalled()

  // the account is created, but the answer gets lost
  sandbox.lose('POST https://client.sandbox/cliente/v2')
  login.setNewAccountFields({ email: 'helena@torvale.sandbox' })
  await login.createAccountAndSignIn()
  expect(close).toHaveBeenCalled()
  // The name is sent without accents, so 'Conceição' comes back as 'Conceicao'.
  expect(scope.userController.user).toMatchObject({ name: 'Helena Conceicao Reis', phonePersonalized: '(11) 98765-4321' })
  // The page may close before the consents are saved, so the test waits for them. `termoAceite` is
  // true although it isn't among the typed consents.
  await vi.waitFor(() =>
    expect(findCustomer(getSignedInCode()!)!.privacy).toMatchObject({ ...consent, termoAceite: true, termoSorteio: false }),
  )
})

// Each row has its own CPF, and the address is built from its first three digits, such as
// 'vera.390@…'. So no row meets the account of another.
test.each([
  ['name and phone', '390.533.447-05', { name: 'Vera Prates Lima', phone: '(11) 987650002' }],
  ['e-mail', '153.509.460-56', { email: 'vera.prates@torvale.sandbox' }],
  ['password', '746.971.314-01', { password: 'Bancada@88' }],
])(
  'if the answer to a new account got lost, the next try signs in and saves the corrected %s',
  async (_, document, corrected) => {
    const { close, login } = openLogin('accountType')
    login.chooseAccountTypeAndOpenForm('F')
    const email = `vera.${document.slice(0, 3)}@torvale.sandbox`
    login.setNewAccountFields({ name: 'Vera Prado Lima', document, email, phone: '(11) 987650001', password })
    sandbox.lose('POST https://client.sandbox/cliente/v2')
    // The search by document fails too, so the controller can't find out whether the account
    // exists and has to leave this open until the next try.
    sandbox.drop('/cliente/documento')
    await login.createAccountAndSignIn()
    sandbox.heal()
    await login.warnIfNewEmailIsTaken()
    // The address is in use by now, but by the account that was just created. The customer must
    // not hear that their own address is taken.
    expect([getSignedInCode(), login.takenEmail]).toEqual([undefined, ''])

    login.setNewAccountFields(corrected)
    await login.createAccountAndSignIn()
    expect(close).toHaveBeenCalled()
    const typed = login.newAccount
    const [account, ...others] = findByDocument(document)
    // A second account with this CPF would mean that the next try had created another one instead
    // of opening the first.
    expect(others).toEqual([])
    // `slice(5)` cuts off '(11) ', so '(11) 987650002' is compared as '987650002'. The area code
    // is not part of this field.
    expect(account).toMatchObject({
      password: typed.password,
      record: { codCliente: getSignedInCode(), nomeRazaoSocial: typed.name, email: typed.email, telefone: typed.phone.slice(5) },
    })
  },
)

// `stored` is written into the record after the creation. The service may keep the data in another
// form than it was typed, and the controller must still recognise its own account.
test.each<['F' | 'J', string, string, object]>([
  ['F', 'in capitals and shortened', '275.484.389-23', { nomeRazaoSocial: 'VERA P', email: 'VERA.275@TORVALE.SANDBOX' }],
  ['J', 'without the name of the buyer', '61.189.288/0001-89', { nomeComprador: null }],
])(
  'a new account (%s) that the service has stored %s is still found, also after only a part of a correction was saved',
  async (typePerson, _, document, stored) => {
    const { close, login } = openLogin('accountType')
    login.chooseAccountTypeAndOpenForm(typePerson)
    const email = `vera.${document.slice(0, 3)}@torvale.sandbox`
    const corporateName = typePerson === 'J' ? 'Prado Ferragens' : ''
    login.setNewAccountFields({ corporateName, name: 'Vera Prado Lima', document, email, phone: '(11) 987650001', password })
    sandbox.lose('POST https://client.sandbox/cliente/v2')
    sandbox.drop('/cliente/documento')
    await login.createAccountAndSignIn()
    sandbox.heal()
    const [account] = findByDocument(document)
    Object.assign(account!.record, stored)

    // The new name can be saved, but the address is Ana's and is refused. After this, the stored
    // name is 'Vilma' and no longer the one with which the account was created.
    login.setNewAccountFields({ name: 'Vilma Prado Lima', email: 'ana@torvale.sandbox' })
    await login.createAccountAndSignIn()
    expect([getSignedInCode(), login.takenEmail]).toEqual([undefined, 'ana@torvale.sandbox'])
    login.setNewAccountFields({ name: 'Vanda Prado Lima', email: `vanda.${email}` })
    await login.createAccountAndSignIn()
    expect(close).toHaveBeenCalled()
    expect(scope.userController.user).toMatchObject({ newName: 'Vanda Prado Lima', email: `vanda.${email}` })
    // There is still one account for this document, so the corrections went into it.
    expect(findByDocument(document)).toEqual([account])
  },
)

test('the next try also signs in if the service has stored the e-mail in capitals and refuses to change it to the same one', async () => {
  const { close, login } = openLogin('accountType')
  login.chooseAccountTypeAndOpenForm('F')
  const document = '168.995.350-09'
  login.setNewAccountFields({
    name: 'Vera Prado Lima',
    document,
    email: 'vera.168@torvale.sandbox',
    phone: '(11) 987650001',
    password,
  })
  sandbox.lose('POST https://client.sandbox/cliente/v2')
  sandbox.drop('/cliente/documento')
  await login.createAccountAndSignIn()
  sandbox.heal()
  findByDocument(document)[0]!.record.email = 'VERA.168@TORVALE.SANDBOX'
  // The service refuses the change of address, since this address is already in use by the same
  // account. The typed and the stored one differ only in capitals, so this must not stop the
  // sign-in.
  sandbox.answer('/cliente/email/v2', 200, { results: { response: false, message: 'Já existe este e-mail cadastrado.' } })
  await login.createAccountAndSignIn()
  expect(close).toHaveBeenCalled()
})

// `same` holds what the new customer has in common with the older account besides CPF and
// password. 'Marta Lima' resembles the stored 'Marta Prado Lima', and 'marta.123@…' is exactly the
// stored address. One such match isn't enough to take the account for the customer's own.
test.each([
  ['another name and e-mail', '390.533.447-80', {}, 'Já existe este CPF cadastrado.'],
  ['another e-mail', '987.654.321-00', { name: 'Marta Lima' }, 'Já existe este CPF cadastrado.'],
  ['another name', '123.456.789-09', { email: 'marta.123@torvale.sandbox' }, 'Já existe este e-mail cadastrado.'],
])(
  'an older account with the same CPF and password, but %s, is neither opened nor changed after a lost answer',
  async (_, document, same, notice) => {
    const contact = { email: `marta.${document.slice(0, 3)}@torvale.sandbox`, ddd: '11', telefone: '987650009' }
    const record = {
      tipoPessoa: 'F',
      nomeRazaoSocial: 'Marta Prado Lima',
      cpfCnpj: toPlainDocument(document),
      ...contact,
    } as const
    const mother = addCustomer(record, password)
    // The copy is needed for the last check: `mother` is the sandbox's own object and would show a
    // change on both sides of the comparison.
    const motherBefore = structuredClone(mother)
    const { login } = openLogin('accountType')
    login.chooseAccountTypeAndOpenForm('F')
    const daughter = { name: 'Vera Prado Lima', email: 'vera.filha@torvale.sandbox', phone: '(11) 987650001' }
    // `same` comes after `daughter`, so its fields replace hers.
    login.setNewAccountFields({ ...daughter, ...same, document, password })
    // The loss of this answer leaves the controller in doubt whether it has created the account.
    // This doubt must not lead it into one that was there before, although the password fits.
    sandbox.lose('POST https://client.sandbox/cliente/v2')
    await login.createAccountAndSignIn()
    sandbox.heal()
    await login.createAccountAndSignIn()
    expect([getSignedInCode(), snackbarMessage.value?.text]).toEqual([undefined, notice])
    expect(mother).toEqual(motherBefore)
  },
)

test('the typed CNPJ of a company does not become the CPF of a person, but a CPF stays if the customer only goes back', () => {
  const { login } = openLogin('accountType')
  login.chooseAccountTypeAndOpenForm('J')
  login.setNewAccountFields({ name: 'Vera Prado Lima', document: '11.222.333/0001-81' })
  login.goBack()
  login.chooseAccountTypeAndOpenForm('F')
  // The name survives the change from company to person, but the document is emptied, because a
  // CNPJ can't serve as a CPF. Going back and choosing the same type again, as below, keeps it.
  expect(login.newAccount).toMatchObject({ name: 'Vera Prado Lima', document: '' })
  login.setNewAccountFields({ document: '529.982.247-25' })
  login.goBack()
  login.chooseAccountTypeAndOpenForm('F')
  expect(login.newAccount.document).toBe('529.982.247-25')
})

test('the consents of a new customer are saved although the service has no record of them yet', async () => {
  const { login } = openLogin('accountType')
  login.chooseAccountTypeAndOpenForm('F')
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
  // The request for the new customer's record finds nothing. Saving the consents must not depend
  // on it.
  sandbox.answer('GET https://client.sandbox/cliente/', 404)
  await login.createAccountAndSignIn()
  await vi.waitFor(() => expect(findByDocument('11144477735')[0]!.privacy).toMatchObject({ ...consent, termoAceite: true }))
})

test('creating an account with the data of an existing one does not sign in to it or change it', async () => {
  const { login } = openLogin('accountType')
  login.chooseAccountTypeAndOpenForm('F')
  // Even the password is Ana's own, so a sign-in with the typed data would succeed. Without a lost
  // answer before it, the controller has no reason to take this account for a new one.
  const ana = { document: '529.982.247-25', email: 'ana@torvale.sandbox', password }
  login.setNewAccountFields({ ...ana, name: 'Vera Prado Lima', phone: '(11) 987650001' })
  await login.createAccountAndSignIn()
  expect([getSignedInCode(), login.takenEmail]).toEqual([undefined, 'ana@torvale.sandbox'])
  expect(findCustomer(1001)!.record.nomeRazaoSocial).toBe('Ana Souza Lima')
})

test('a customer who goes back while their account is being created hears that it exists', async () => {
  const { login } = openLogin('accountType')
  login.chooseAccountTypeAndOpenForm('F')
  const email = 'vera.volta@torvale.sandbox'
  login.setNewAccountFields({ name: 'Vera Prado Lima', document: '863.288.437-04', email, phone: '(11) 987650001', password })
  // The request is held until the customer has gone back, which fixes the order of events without
  // relying on a delay.
  const release = sandbox.hold('POST https://client.sandbox/cliente/v2')
  const isDone = login.createAccountAndSignIn()
  login.goBack()
  await release()
  await isDone
  // The account exists, but nobody is signed in after leaving the step. The message tells the
  // customer to use the password, as a second attempt to create the account would be refused.
  expect([getSignedInCode(), snackbarMessage.value?.text]).toEqual([undefined, 'Sua conta foi criada. Entre com a sua senha.'])
})

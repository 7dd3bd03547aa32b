/*
 * Drives the company form and the company list against the sandbox service, then checks the
 * notices shown, the companies stored for the buyer and the list that the app itself holds. Before
 * each test the stored companies return to a snapshot and the buyer signs in with a new
 * `UserController`, so a test may change records directly. Faults are switched on just before the
 * save they should hit, and `sandbox.heal` ends them before the next try. Checking the store and
 * the app's list separately matters, because a change can be saved although the app got no answer,
 * or an outdated one.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { OurSnackbar } from '#/core/OurSnackbar'
import { validateCorporateNameField } from '#/user/controllers/fieldValidators'
import { keepOldList } from '#/user/controllers/fixtures'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { CompanyController } from './CompanyController'
import { NewCompanyController } from './NewCompanyController'

const buyer = 1002
const inactive = 2003
/**
 * The clone keeps the snapshot apart from the stored records, which the tests change in place.
 * `beforeEach` clones it once more for the same reason: otherwise the first test would alter the
 * snapshot for those after it.
 */
const before = structuredClone(findCustomer(buyer)!.companies)

let notices: string[]
/**
 * Reads the customer anew at every call, because `beforeEach` replaces the whole array. A
 * reference kept from earlier would show outdated companies.
 */
const getSaved = () => findCustomer(buyer)!.companies

beforeEach(async () => {
  findCustomer(buyer)!.companies = structuredClone(before)
  scope.userController = new UserController()
  await scope.userController.signIn(buyer)
  notices = []
  // The callback looks up `notices` when it runs, so it fills the array of the current test, not
  // that of an earlier one.
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
})

/**
 * `waitFor` repeats the check until it passes. Both flags count, as a form may be searching for an
 * address or loading a saved company.
 */
const waitForForm = (form: NewCompanyController) => vi.waitFor(() => expect(form.isSearching || form.isLoading).toBe(false))

async function openFilledForm() {
  const form = new NewCompanyController(undefined, buyer, {})
  // A postal code makes the form search, so the helper waits until it has settled before it fills
  // in the rest.
  form.setFields({ zipCode: '01310-100', phone: '(11) 987651234' })
  await waitForForm(form)
  form.setFields({ number: '5' })
  form.setExtraFields({
    cnpj: '12.ABC.345/01DE-35',
    corporateName: 'Vale Forte Letras',
    invoiceEmail: 'nf@valeforte.sandbox',
    contributorType: 'NAO_CONTRIBUINTE',
  })
  return form
}

describe('a new company', () => {
  // After a lost reply the company is already stored, so another save must find it. After a
  // request that never arrived nothing is stored, so another save must create it. Both have to end
  // with exactly one added company.
  test.each([
    ['no failure', () => {}],
    ['a lost reply', () => sandbox.lose('POST')],
    ['a request that never arrives', () => sandbox.drop('POST')],
  ])('with %s it is saved once, and its tax id keeps its letters', async (_, fail) => {
    const form = await openFilledForm()
    fail()
    await form.saveAndClose()
    sandbox.heal()
    // A single save may already recover by looking at the list, so the second one runs only if the
    // first reported a failure.
    if (notices.at(-1) === 'Falha ao criar nova empresa') await form.saveAndClose()
    expect(notices.at(-1)).toBe('Empresa criada com sucesso')
    // `slice` leaves only the companies added since the snapshot. `toMatchObject` also compares
    // the length of arrays, so a duplicate would fail here.
    expect(getSaved().slice(before.length)).toMatchObject([
      { cpfCnpj: '12ABC34501DE35', rgIe: '', nomeRazaoSocial: 'Vale Forte Letras' },
    ])
  })

  test('whose reply got lost isn’t sent again while a gateway answers 404 for the list', async () => {
    const form = await openFilledForm()
    sandbox.lose('POST')
    // A 404 for the list must count as "unclear", not as "no such company". Otherwise the second
    // save would take the first one for lost and send the company again.
    sandbox.answer('/filiais', 404, {})
    await form.saveAndClose()
    sandbox.heal()
    // `heal` has ended both faults, so only the list fails now. A POST sent by mistake would reach
    // the service and be refused as a duplicate, which would change the notices.
    sandbox.answer('/filiais', 404, {})
    await form.saveAndClose()
    sandbox.heal()
    await form.saveAndClose()
    // If it were sent again, the service would say that this CNPJ already exists.
    expect(notices).toEqual(['Falha ao criar nova empresa', 'Falha ao criar nova empresa', 'Empresa criada com sucesso'])
  })

  test('errors are shown at their field', async () => {
    const form = await openFilledForm()
    form.setExtraFields({ contributorType: '' })
    await form.saveAndClose()
    expect(form.getRefusal('contributorType')).toBe('Selecionte um tipo de contribuinte!')
    // The same form goes on after the first refusal, this time with a tax id that the service
    // refuses. What was typed must remain, and nothing may be stored.
    form.setExtraFields({ contributorType: 'ORGAO_PUBLICO', cnpj: '18.276.450/0001-77' })
    await form.saveAndClose()
    expect(form.getRefusal('cnpj')).toBe('Já existe este CNPJ cadastrado.')
    expect(form.extraFields.corporateName).toBe('Vale Forte Letras')
    expect(getSaved()).toHaveLength(before.length)
  })
})

test('a company’s name may be typed with accents and is sent without them, but a saved name stays as it is', async () => {
  const typedName = 'Construções São João'
  expect(validateCorporateNameField(typedName)).toBeUndefined()
  expect(validateCorporateNameField('Construções & Filhos')).toBe('Não é permitido caracteres especiais')
  const newForm = await openFilledForm()
  newForm.setExtraFields({ corporateName: typedName })
  await newForm.saveAndClose()
  const saved = getSaved().at(-1)!
  expect(saved.nomeRazaoSocial).toBe('Construcoes Sao Joao')

  // Writes the accented name straight into the store, then reloads the user, so that the form
  // opens with a name it has not converted itself. Only the tax id is changed afterwards, so the
  // name has to come back untouched.
  saved.nomeRazaoSocial = typedName
  await scope.userController.updateUser(buyer)
  const form = new NewCompanyController(undefined, buyer, {}, saved.codCliente)
  await waitForForm(form)
  form.setExtraFields({ cnpj: '12.ABC.345/01DE-36' })
  await form.saveAndClose()
  expect(getSaved().at(-1)).toMatchObject({ cpfCnpj: '12ABC34501DE36', nomeRazaoSocial: typedName })
})

test('a changed company becomes the main one; the company of another buyer can not be opened', async () => {
  const form = new NewCompanyController(undefined, buyer, {}, 2002)
  await waitForForm(form)
  expect(form.extraFields.cnpj).toBe('TR.4V4.L30/0001-60')
  form.setFields({ complement: 'Galpão 2' })
  await form.saveAndClose()
  expect(notices).toEqual(['Empresa atualizada com sucesso'])
  // Only the complement was edited, yet the company must also have become the main one.
  expect(getSaved()[1]).toMatchObject({ bitPrincipal: true, enderecos: [{ complemento: 'Galpão 2' }] })

  const other = new NewCompanyController(undefined, buyer, {}, 2004)
  await waitForForm(other)
  expect(other).toMatchObject({ failure: { reason: 'refused' }, extraFields: { cnpj: '' } })
})

describe('if the service shows a change in its list only some seconds later', () => {
  // `getSaved()` is evaluated when this is called, so call it after the form has loaded but before
  // the save whose effect the list should not show yet.
  const keepCompanies = () => keepOldList(`/${buyer}/filiais`, { results: { response: true, value: getSaved() } }, 5)
  // Searches the list held by the app, not the store, because these tests are about what the app
  // shows while the service's list lags behind.
  const getListed = (code: number) => scope.userController.user!.companies.find(({ idClient }) => idClient === code)

  test('a corrected tax number counts, and its company becomes the main one', async () => {
    const form = new NewCompanyController(undefined, buyer, {}, 2002)
    await waitForForm(form)
    form.setExtraFields({ cnpj: '12.ABC.345/01DE-35' })
    keepCompanies()
    await form.saveAndClose()
    expect(getListed(2002)).toMatchObject({ cnpj: '12ABC34501DE35', isMain: true })
  })

  test('a new company whose first reply got lost counts as it was corrected since', async () => {
    const form = await openFilledForm()
    sandbox.lose('POST')
    // With the list out of reach too, the first save can't find out that the company was stored,
    // and its try stays unclear.
    sandbox.drop('/filiais')
    await form.saveAndClose()
    sandbox.heal()
    form.setFields({ number: '6' })
    // The outdated list now contains the new company with number 5. The second save changes it to
    // 6, and the app must show 6 in a single entry although the list still says 5.
    keepCompanies()
    await form.saveAndClose()
    expect(scope.userController.user!.companies.slice(before.length)).toMatchObject([{ address: { number: '6' } }])
  })

  test.each([
    ['chosen', 2002, (list: CompanyController) => list.makePlaceMain(2002), { isMain: true }],
    [
      'activated',
      inactive,
      (list: CompanyController) => list.activeInactiveCompany(inactive, { isInactive: false }),
      { isInactive: false },
    ],
  ])('a company that was %s stays so, also if other pages load the list', async (_, code, change, expected) => {
    const controller = new CompanyController()
    keepCompanies()
    await change(controller)
    expect(getListed(code)).toMatchObject(expected)
    // Loads the outdated list once more: it must not overwrite the change that the app already
    // knows.
    await controller.load()
    expect(getListed(code)).toMatchObject(expected)
  })
})

// The last column is the result of the first call. A lost reply still gives true, since the list
// can confirm the change. If the list is unreachable as well, the result is false although the
// company has been activated.
test.each<[string, () => void, boolean]>([
  ['no failure', () => {}, true],
  ['a lost reply', () => sandbox.lose('PUT'), true],
  ['a request that never arrives', () => sandbox.drop('PUT'), false],
  ['no connection after it was sent', () => [sandbox.lose('PUT'), sandbox.drop('/filiais')], false],
])('with %s a company is activated, and a second try does not deactivate it again', async (_, fail, isDone) => {
  const controller = new CompanyController()
  fail()
  expect(await controller.activeInactiveCompany(inactive, { isInactive: false })).toBe(isDone)
  sandbox.heal()
  // Only the rows whose first call failed try again. In the last row the company is active by
  // then, so a call that merely toggled the state would deactivate it.
  expect(isDone || (await controller.activeInactiveCompany(inactive, { isInactive: false }))).toBe(true)
  expect(getSaved().find(({ codCliente }) => codCliente === inactive)!.bitInativoPj).toBe(false)
  expect(scope.userController.user!.companies.some(({ isInactive }) => isInactive)).toBe(false)
})

test.each([
  ['chosen', (list: CompanyController) => list.makePlaceMain(2002)],
  ['activated', (list: CompanyController) => list.activeInactiveCompany(inactive, { isInactive: false })],
])('when a company is %s, the postal code of the last freight simulation is forgotten', async (_, change) => {
  scope.userController.setZipCodeShippingSimulator('30130010')
  expect(await change(new CompanyController())).toBe(true)
  expect(scope.userController.zipCodeShippingSimulator).toBe('')
})

test('a company that another phone has already activated stays active', async () => {
  const controller = new CompanyController()
  // Changes the store behind the app's back: the app signed in earlier and still takes the company
  // for inactive.
  getSaved().find(({ codCliente }) => codCliente === inactive)!.bitInativoPj = false
  expect(await controller.activeInactiveCompany(inactive, { isInactive: false })).toBe(true)
  expect(getSaved().some(({ bitInativoPj }) => bitInativoPj)).toBe(false)
})

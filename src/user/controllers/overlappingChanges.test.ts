/*
 * Checks that changes which overlap, or which come from two phones, don't undo each other in the
 * sandbox service. The first table starts a slow change and then a quick one, and looks at what is
 * saved in the end. The second opens a form, changes the same place behind its back, and saves the
 * form. `ana` and `buyer` are the service's own records, so the tests both prepare and inspect the
 * saved state through them.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { PrizeDrawController } from '#/prizeDraw/controllers/PrizeDrawController'
import { AddressController } from '#/user/controllers/address/AddressController'
import { NewAddressController } from '#/user/controllers/address/NewAddressController'
import { CompanyController } from '#/user/controllers/company/CompanyController'
import { NewCompanyController } from '#/user/controllers/company/NewCompanyController'
import { updateProfileImage } from '#/user/controllers/customerLoaders'
import { changePersonalData } from '#/user/controllers/myData/accountChanges'
import { type Consent, PrivacyController } from '#/user/controllers/privacy/PrivacyController'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'

const ana = findCustomer(1001)!
const buyer = findCustomer(1002)!
const before = structuredClone([ana, buyer])

beforeEach(() => {
  // Fills the existing objects instead of replacing them, because the service works with these
  // very objects.
  Object.assign(ana, structuredClone(before[0]))
  Object.assign(buyer, structuredClone(before[1]))
})

const withdrawConsent = (consent: Consent) => new PrivacyController(1001).setConsent(consent, false)
async function acceptTerms() {
  const controller = new PrizeDrawController(1001)
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  await controller.setTermDraw()
}
const makeMain = (position: number) => new AddressController(1001).makePlaceMain(ana.addresses[position]!.id)
const setInactive = (isInactive: boolean) => new CompanyController().activeInactiveCompany(2001, { isInactive })
const rename = (name: string) => changePersonalData(scope.userController.user!, { name })
const photograph = (content: string) => updateProfileImage(new File([content], 'foto.jpg'), 1001)

async function photo() {
  // The record has only the photo's address; the content, "first" or "later", has to be fetched.
  const name = ana.record.foto!.split('/').at(-1)
  return (await sandbox.fetch(new Request(`https://photos.sandbox/${name}`))).text()
}

test.each<[string, first: () => Promise<unknown>, later: () => Promise<unknown>, getSaved: () => unknown, expected: unknown]>([
  [
    'a consent, and then another',
    () => withdrawConsent('email'),
    () => withdrawConsent('push'),
    () => [ana.privacy.email, ana.privacy.push],
    [false, false],
  ],
  [
    'the prize draw’s terms, and then a consent',
    acceptTerms,
    () => withdrawConsent('push'),
    () => [ana.privacy.termoSorteio, ana.privacy.push],
    [true, false],
  ],
  ['a main address', () => makeMain(1), () => makeMain(0), () => ana.addresses.findIndex(({ bitPrincipal }) => bitPrincipal), 0],
  [
    'a company, off and on again',
    () => setInactive(true),
    () => setInactive(false),
    () => buyer.companies[0]!.bitInativoPj,
    false,
  ],
  ['a name', () => rename('Ana Lima'), () => rename('Ana Prado'), () => ana.record.nomeRazaoSocial, 'Ana Prado'],
  ['a photo', () => photograph('first'), () => photograph('later'), photo, 'later'],
])('%s: of two overlapping changes the later one wins', async (what, first, later, getSaved, expected) => {
  scope.userController = new UserController()
  await scope.userController.signIn(what.startsWith('a company') ? 1002 : 1001)
  // The expected consents must come from the changes, not from how the record happened to start.
  Object.assign(ana.privacy, { email: true, push: true, termoSorteio: false })
  // The spy still calls the real function. It is the same one for all rows, so calls from earlier
  // rows and from signing in are cleared.
  const fetch = vi.spyOn(sandbox, 'fetch').mockClear()
  // only the first change is slow
  sandbox.delay('PUT', 100)
  const isDone = first()
  // The first PUT must be on its way before the delay is lifted, or it would be quick too. Were
  // the later change sent without regard to it, "Ana Prado" could be saved first and then be
  // overwritten by the slow "Ana Lima".
  await vi.waitFor(() => expect(fetch.mock.calls.some(([{ method }]) => method === 'PUT')).toBe(true))
  sandbox.heal()
  await Promise.all([isDone, later()])
  expect(await getSaved()).toEqual(expected)
})

async function openAddressForm() {
  const [, address] = ana.addresses
  const form = new NewAddressController(undefined, scope.userController.user!, {}, address!.id)
  // The form must hold the old place before the test changes the record.
  await vi.waitFor(() => expect(form.value).toBeDefined())
  return { form, getSaved: () => address! }
}

async function openCompanyForm() {
  const [company] = buyer.companies
  const form = new NewCompanyController(undefined, 1002, {}, company!.codCliente)
  await vi.waitFor(() => expect(form.value).toBeDefined())
  return { form, getSaved: () => company!.enderecos[0]! }
}

test.each([
  ['an address', 1001, openAddressForm],
  ['a company', 1002, openCompanyForm],
])('%s: a new phone number does not undo a change of the street from another phone', async (_, code, openForm) => {
  scope.userController = new UserController()
  await scope.userController.signIn(code)
  const { form, getSaved } = await openForm()
  const placeFromOtherPhone = {
    cep: '13010111',
    logradouro: 'Rua Barão de Jaguara',
    numero: '9',
    cidade: 'Campinas',
    estado: 'SP',
  }
  // A copy, since `getSaved` gives the live record that the next line changes.
  const before = { ...getSaved() }
  Object.assign(getSaved(), placeFromOtherPhone)
  form.setFields({ phone: '(11) 912340000' })
  sandbox.lose('PUT')
  await form.saveAndClose()
  // Only the phone number was edited, so the street from the other phone stays. The number is
  // saved in two fields, "11" and "912340000".
  expect(getSaved()).toMatchObject({ ...placeFromOtherPhone, ddd: '11', telefone: '912340000' })

  // a new house number is saved together with the street that this form shows
  sandbox.heal()
  form.setFields({ number: '77' })
  await form.saveAndClose()
  // Postcode and street are those of before again, not "Rua Barão de Jaguara", which the customer
  // hasn't seen in this form.
  expect(getSaved()).toMatchObject({ cep: before.cep, logradouro: before.logradouro, numero: '77' })
})

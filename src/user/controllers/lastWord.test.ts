/*
 * Makes two changes to a customer's data, the first of them slowed down on its way to the sandbox
 * service, and checks that the service ends up with what the later one asked for. Further tests
 * save a form whose record has changed elsewhere since it was loaded, and check which fields are
 * overwritten. The results are read from the sandbox's own customers 1001 and 1002, which the
 * tests share and which are therefore reset before each of them.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { PrizeDrawController } from '#/prizeDraw/controllers/PrizeDrawController'
import { AddressController } from '#/user/controllers/address/AddressController'
import { NewAddressController } from '#/user/controllers/address/NewAddressController'
import { CompanyController } from '#/user/controllers/company/CompanyController'
import { NewCompanyController } from '#/user/controllers/company/NewCompanyController'
import { updateProfileImage } from '#/user/controllers/customerLoaders'
import { changeData } from '#/user/controllers/myData/accountChanges'
import { type Consent, PrivacyController } from '#/user/controllers/privacy/PrivacyController'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'

const ana = findCustomer(1001)!
const buyer = findCustomer(1002)!
const before = structuredClone([ana, buyer])

beforeEach(() => {
  // Writes into the same object, because the helpers below read `ana` and `buyer`. It takes a new
  // copy each time: otherwise a test would change the nested objects of `before`, and the next
  // reset would bring those changes back.
  Object.assign(ana, structuredClone(before[0]))
  Object.assign(buyer, structuredClone(before[1]))
})

const withdraw = (consent: Consent) => new PrivacyController(1001).setConsent(consent, false)
async function acceptTerms() {
  const controller = new PrizeDrawController(1001)
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  await controller.setTermDraw()
}
const makeMain = (position: number) => new AddressController(1001).makeMain(ana.addresses[position]!.id)
const setInactive = (isInactive: boolean) => new CompanyController().activeInactiveCompany(2001, isInactive)
const rename = (name: string) => changeData(scope.userController.user!, { name })
const photograph = (content: string) => updateProfileImage(new File([content], 'foto.jpg'), 1001)

/**
 * Compares the content of the stored picture, not its name: the record holds an address, whose
 * last part is the file that is fetched here.
 */
async function photo() {
  const name = ana.record.foto!.split('/').at(-1)
  return (await sandbox.fetch(new Request(`https://photos.sandbox/${name}`))).text()
}

// `kept` is a function so that it reads the sandbox after both changes are done, not when the
// table is built.
test.each<[string, first: () => Promise<unknown>, later: () => Promise<unknown>, kept: () => unknown, expected: unknown]>([
  [
    'a consent, and then another',
    () => withdraw('email'),
    () => withdraw('push'),
    () => [ana.privacy.email, ana.privacy.push],
    [false, false],
  ],
  [
    'the prize draw’s terms, and then a consent',
    acceptTerms,
    () => withdraw('push'),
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
])('%s: the later of two visits has the last word', async (what, first, later, kept, expected) => {
  scope.userController = new UserController()
  // Only the row about a company needs the business customer, 1002. It is recognised by the start
  // of its title.
  await scope.userController.signIn(what.startsWith('a company') ? 1002 : 1001)
  // The withdrawn consents must be on at first and the terms not accepted. Otherwise the expected
  // values could be there without any request.
  Object.assign(ana.privacy, { email: true, push: true, termoSorteio: false })
  // `vi.spyOn` returns an existing spy if the method already has one. Clearing it makes sure that
  // the wait below doesn't see a PUT of the sign-in or of an earlier row.
  const sent = vi.spyOn(sandbox, 'fetch').mockClear()
  // only the first one is slow to arrive
  sandbox.delay('PUT', 100)
  const isDone = first()
  // The delay must still be in force when the first PUT leaves, so it is lifted only after that.
  // The later change then travels at full speed and would overtake the first one if the app didn't
  // keep their order.
  await vi.waitFor(() => expect(sent.mock.calls.some(([{ method }]) => method === 'PUT')).toBe(true))
  sandbox.heal()
  await Promise.all([isDone, later()])
  expect(await kept()).toEqual(expected)
})

async function addressForm() {
  const [, address] = ana.addresses
  // Opens the form for an existing address, the customer's second one. `kept` returns the
  // sandbox's own object, so it shows what the service has stored after each save.
  const form = new NewAddressController(undefined, scope.userController.user!, {}, address!.id)
  await vi.waitFor(() => expect(form.value).toBeDefined())
  return { form, kept: () => address! }
}

async function companyForm() {
  const [company] = buyer.companies
  const form = new NewCompanyController(undefined, 1002, {}, company!.codCliente)
  await vi.waitFor(() => expect(form.value).toBeDefined())
  return { form, kept: () => company!.enderecos[0]! }
}

test.each([
  ['an address', 1001, addressForm],
  ['a company', 1002, companyForm],
])('%s in which only the phone was typed keeps the place that another phone has changed', async (_, code, open) => {
  scope.userController = new UserController()
  await scope.userController.signIn(code)
  const { form, kept } = await open()
  const elsewhere = { cep: '13010111', logradouro: 'Rua Barão de Jaguara', numero: '9', cidade: 'Campinas', estado: 'SP' }
  // A copy, because the next line changes the same object. It holds the place as the form has
  // loaded it.
  const before = { ...kept() }
  Object.assign(kept(), elsewhere)
  form.setFields({ phone: '(11) 912340000' })
  // the service keeps it, and nobody hears so
  sandbox.lose('PUT')
  await form.save()
  // The form sent the typed phone, split into '11' and '912340000', and left the place from the
  // other phone alone, although the answer was lost.
  expect(kept()).toMatchObject({ ...elsewhere, ddd: '11', telefone: '912340000' })

  // a place is one thing: nobody's number joins another street
  sandbox.heal()
  form.setFields({ number: '77' })
  await form.save()
  // Once the number is typed, the form's whole place counts: the postcode and street that it had
  // loaded come back together with '77', and 'Rua Barão de Jaguara' goes.
  expect(kept()).toMatchObject({ cep: before.cep, logradouro: before.logradouro, numero: '77' })
})

/*
 * Loses the answer to a new entry, tries again and compares what the service has stored before and
 * after. Addresses, companies and favorite lists share one scenario, because each helper signs in,
 * opens its form and returns a `save` that takes a text and a `getSaved` that gives such texts
 * back. Further tests close and reopen the address form, switch the customer, or add a similar
 * address from elsewhere. The last one calls `createOnce` directly with prepared answers, to reach
 * a refusal that comes only because an earlier try has arrived late.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import * as dialogs from '#/routes/dialogs'
import { NewAddressController } from '#/user/controllers/address/NewAddressController'
import { NewCompanyController } from '#/user/controllers/company/NewCompanyController'
import { createOnce } from '#/user/controllers/createOnce'
import { getAddress } from '#/user/controllers/customerLoaders'
import { createListInDialog } from '#/user/controllers/favorites/createListInDialog'
import { FavoritesController } from '#/user/controllers/favorites/FavoritesController'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import { getFavoriteLists } from '#sandbox/favorites/lists'
import { sandbox } from '#sandbox/index'

const ana = 1001
const buyer = 1002
const bruno = 1003

// Only the controllers are new for each test. Entries stored by earlier tests remain, which is why
// the tests compare with a list read at their start, or look only at the last entries.
beforeEach(() => {
  scope.userController = new UserController()
  scope.favoritesController = new FavoritesController()
})

type PlaceForm = NewAddressController | NewCompanyController

/**
 * The type parameter lets callers keep their own form type, so that they can go on with
 * `setExtraFields` and its specific fields.
 */
async function fillInPlace<Form extends PlaceForm>(form: Form) {
  form.setFields({ zipCode: '01310-100', phone: '(11) 987651234' })
  await vi.waitFor(() => expect(form.isSearching).toBe(false))
  form.setFields({ number: '77' })
  return form
}

async function openAddressForm() {
  await scope.userController.signIn(ana)
  const form = await fillInPlace(new NewAddressController(undefined, scope.userController.user!, {}))
  form.setExtraFields({ addressType: 'Casa' })
  // The text goes into the complement alone, so two tries differ in just one field, and `getSaved`
  // reads that same field.
  return {
    save: (complement: string) => {
      form.setFields({ complement })
      return form.saveAndClose()
    },
    getSaved: () => findCustomer(ana)!.addresses.map(address => address.complemento),
  }
}

async function openCompanyForm() {
  await scope.userController.signIn(buyer)
  const form = await fillInPlace(new NewCompanyController(undefined, buyer, {}))
  form.setExtraFields({ cnpj: '12.ABC.345/01DE-35', invoiceEmail: 'nf@valeforte.sandbox', contributorType: 'NAO_CONTRIBUINTE' })
  return {
    save: (corporateName: string) => {
      form.setExtraFields({ corporateName })
      return form.saveAndClose()
    },
    getSaved: () => findCustomer(buyer)!.companies.map(company => company.nomeRazaoSocial),
  }
}

const taxIds: Record<string, string> = { 'Apto 1': '11222333000181', 'Apto 2': '11444777000161' }

/** Saves a company whose tax id depends on the name, so that a test can correct only the tax id. */
async function openCompanyFormForTaxId() {
  await scope.userController.signIn(buyer)
  const form = await fillInPlace(new NewCompanyController(undefined, buyer, {}))
  form.setExtraFields({ corporateName: 'Vale Forte', invoiceEmail: 'nf@valeforte.sandbox', contributorType: 'NAO_CONTRIBUINTE' })
  return {
    save: (name: string) => {
      form.setExtraFields({ cnpj: taxIds[name] })
      return form.saveAndClose()
    },
    // Translates tax ids back into the names used by the test. Ids that aren't in `taxIds` stay as
    // they are, so older companies can't be mistaken for new ones.
    getSaved: () =>
      findCustomer(buyer)!.companies.map(({ cpfCnpj }) => Object.keys(taxIds).find(name => taxIds[name] === cpfCnpj) ?? cpfCnpj),
  }
}

/** Saves a list that is public or private depending on the name, so that a test can correct only that. */
async function openListDialog() {
  await scope.userController.signIn(ana)
  const open = vi.spyOn(dialogs, 'openDialog').mockResolvedValue(undefined as never)
  // The promise isn't awaited, since the test needs only the options given to the mocked dialog.
  // The next line reads them at once, so `openDialog` must be called before `createListInDialog`
  // first waits for anything.
  void createListInDialog([], 'Salvar')
  const { onConfirm } = open.mock.calls[0]![1] as { onConfirm: (name: string, isPublic: boolean) => Promise<boolean> }
  return {
    // The list name is the same in both tries: "Apto 1" means public and any other text private.
    // The second try therefore differs only in visibility.
    save: (name: string) => onConfirm('Marcenaria', name === 'Apto 1'),
    getSaved: () =>
      getFavoriteLists(ana).map(({ name, isPublic }) => {
        if (name !== 'Marcenaria') return name
        return isPublic ? 'Apto 1' : 'Apto 2'
      }),
  }
}

test.each([
  ['an address', openAddressForm, '/enderecos'],
  ['a company', openCompanyForm, '/filiais'],
  ['a company’s tax id', openCompanyFormForTaxId, '/filiais'],
  ['a list', openListDialog, '/listas/cliente'],
])('if the answer to a new entry gets lost, the next try changes it and creates no second one: %s', async (_, openForm, path) => {
  const { save, getSaved } = await openForm()
  const before = getSaved()
  sandbox.lose('POST')
  // Without this, the first save could find its entry in the list and end as a success, and there
  // would be no unclear try left to test.
  sandbox.drop(path)
  await save('Apto 1')
  expect(getSaved()).toEqual([...before, 'Apto 1'])
  // nothing may be sent while the list can't be loaded
  sandbox.heal()
  // `heal` has also ended the fault of the POST, so an entry sent too early would be stored and
  // appear in the next check.
  sandbox.drop(path)
  await save('Apto 2')
  expect(getSaved()).toEqual([...before, 'Apto 1'])

  sandbox.heal()
  await save('Apto 2')
  // "Apto 2" takes the place of "Apto 1": the entry of the first try was changed, and none was
  // added.
  expect(getSaved()).toEqual([...before, 'Apto 2'])
})

describe('after a lost answer the customer closes the form and opens it again', () => {
  // `user` and `open` read the scope when called, so after another sign-in the form belongs to the
  // new customer.
  const user = () => scope.userController.user!
  const open = () => fillInPlace(new NewAddressController(undefined, user(), {}))
  const save = (form: NewAddressController, complement: string) => {
    form.setFields({ complement })
    return form.saveAndClose()
  }
  const getSaved = (customer: number) => findCustomer(customer)!.addresses.map(({ complemento }) => complemento)

  test.each([
    ['saves the same address again: there is one', 'Sala 1', ['Sala 1'], undefined],
    ['corrects the address: there is one', 'Sala 2', ['Sala 2'], undefined],
    ['saves it again, though the list has loaded while they typed: there is one', 'Sala 1', ['Sala 1'], 'whileTyping'],
    ['has seen the address in the list, and adds another: there are two', 'Sala 2', ['Sala 1', 'Sala 2'], 'beforeOpening'],
  ])('and %s', async (_, complement, added, listLoads) => {
    await scope.userController.signIn(ana)
    const before = getSaved(ana)
    const first = await open()
    sandbox.lose('POST')
    sandbox.drop('/enderecos')
    await save(first, 'Sala 1')
    sandbox.heal()
    // Now "Sala 1" is known before the second form opens. It counts as an older entry that the
    // customer has seen, so "Sala 2" is added beside it.
    if (listLoads === 'beforeOpening') await getAddress()
    const second = await open()
    // Here the second form opened without knowing "Sala 1". The first try didn't know it either,
    // so the entry still counts as created by that try, even though the list has loaded by the
    // time of the second save.
    if (listLoads === 'whileTyping') await getAddress()
    await save(second, complement)
    expect(getSaved(ana)).toEqual([...before, ...added])
    // after a success the lost try is forgotten, so the next address is a new one
    await save(await open(), 'Sala 3')
    expect(getSaved(ana)).toEqual([...before, ...added, 'Sala 3'])
  })

  test('but if another customer saves the same address, it is a new one of their own', async () => {
    await scope.userController.signIn(ana)
    const before = getSaved(ana)
    sandbox.lose('POST')
    sandbox.drop('/enderecos')
    await save(await open(), 'Sala 4')
    sandbox.heal()
    await scope.userController.signIn(bruno)
    await save(await open(), 'Sala 4')
    // Ana's address stays as it was and Bruno gets his own: an unclear try of one customer must
    // not affect what another one saves.
    expect([getSaved(ana), getSaved(bruno)]).toEqual([[...before, 'Sala 4'], ['Sala 4']])
  })
})

test('a second try does not change a similar address that was added elsewhere after the first try', async () => {
  const customer = findCustomer(ana)!
  const { save, getSaved } = await openAddressForm()
  sandbox.drop('POST')
  await save('Apto 1')
  sandbox.heal()
  // Plays an address added on another device: new to the form and with the same number, but with a
  // complement that neither try has sent. It must not be taken for the result of the lost try.
  customer.addresses.push({ ...structuredClone(customer.addresses[0]!), id: 900, numero: '77', complemento: 'Apto 9' })
  await save('Apto 2')
  expect(getSaved().slice(-2)).toEqual(['Apto 9', 'Apto 2'])
  expect(customer.addresses.find(({ bitPrincipal }) => bitPrincipal)!.id).toBe(11)
})

test.each(['first', 'later'])('a second try that is refused because the first one has just arrived saves "%s"', async text => {
  let saved = 'first'
  // The text is part of the queue name, because unclear tries are remembered by queue beyond a
  // single `createOnce` function. The two runs must not see each other's tries.
  const save = createOnce<string, string>({
    queue: `letters ${text}`,
    // after these three answers, the service fails
    findExisting: vi.fn().mockResolvedValueOnce(null).mockResolvedValueOnce(null).mockResolvedValueOnce(saved),
    isSame: (thing, sent) => thing === sent,
    create: vi.fn().mockResolvedValueOnce(undefined).mockResolvedValueOnce({ isAccepted: false, message: 'Já existe' }),
    // Needed only for "later": if "first" is sent again, `isSame` is already true and nothing has
    // to be changed.
    change: async (_, sent) => {
      saved = sent
      return { isAccepted: true }
    },
  })
  expect(await save('first')).toMatchObject({ isDone: false, isUnclear: true })
  expect(await save(text)).toMatchObject({ isDone: true })
  expect(saved).toBe(text)
})

/*
 * Checks how customers create, change, choose and remove delivery addresses when replies get lost,
 * lists lag behind, accounts change or another device interferes. The tests drive the form and
 * list controllers against an in-memory sandbox that can hold, drop, lose or replace replies. They
 * then compare up to four things: the records in the sandbox, the addresses of the signed-in user,
 * the page stack and the notices shown. Sandbox customers, the page stack and
 * `scope.userController` are shared by the tests, so `beforeEach` restores the customers'
 * addresses and `signIn` starts with a new controller and a stack reset to the home page. A
 * typical test signs in, opens a form, sets up a failure, acts, heals the sandbox and looks at
 * what remains.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { OurSnackbar } from '#/core/OurSnackbar'
import * as waiting from '#/platform/wait'
import { push, replaceAll, stack } from '#/routes/stack'
import { getAddress } from '#/user/controllers/customerLoaders'
import { keepOldList } from '#/user/controllers/fixtures'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { AddressController } from './AddressController'
import { NewAddressController } from './NewAddressController'
import type { FormOrigin } from './PlaceFormController'

const ana = 1001
const bruno = 1003
/**
 * Copied once, when the module loads and before a test has run. Without the deep copy, tests that
 * edit a stored address would edit this snapshot too.
 */
const before = new Map([ana, bruno].map(code => [code, structuredClone(findCustomer(code)!.addresses)]))

let notices: string[]
/**
 * Filtering keeps the sandbox's own objects, so a test that writes to a returned address changes
 * the stored record. Removed addresses may still be stored with `isActive` false, hence the
 * filter.
 */
const getSaved = (code: number) => findCustomer(code)!.addresses.filter(({ isActive }) => isActive)
const getPages = () => stack.entries.map(({ name }) => name)
const getMain = (code: number) => getSaved(code).find(({ bitPrincipal }) => bitPrincipal)?.id

beforeEach(() => {
  // Each test gets a fresh clone. Assigning the snapshot itself would let the first test that
  // changes an address spoil it for the later ones.
  for (const [code, addresses] of before) findCustomer(code)!.addresses = structuredClone(addresses)
  notices = []
  // The callback reads `notices` when it is called, so it writes to the array that belongs to the
  // current test.
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
})

/**
 * A new controller stands for a freshly started app: nothing that an earlier controller held in
 * its fields carries over. Code that needs the current user after a second call has to read
 * `scope.userController` again.
 */
async function signIn(code: number) {
  scope.userController = new UserController()
  await scope.userController.signIn(code)
  void replaceAll('HomePage')
  return scope.userController.user!
}

const waitForSearch = (form: NewAddressController) => vi.waitFor(() => expect(form.isSearching).toBe(false))

/** Opens the form as a customer would, and fills it in. */
async function openFilledForm(code = bruno, origin: FormOrigin = {}) {
  const user = await signIn(code)
  // The list has to be pushed before the form, so that it lies below it as it does for a customer
  // who came from there.
  if (origin.isFromList) void push('AddressPage', { isSelection: true })
  void push('NewAddressPage')
  // The form is tied to its page by the id of the stack entry, so this must come after the push,
  // while that page is still on top.
  const form = new NewAddressController(stack.top!.id, user, origin)
  form.setExtraFields({ addressType: 'Casa' })
  form.setFields({ zipCode: '01310-100' })
  await waitForSearch(form)
  // The number comes after the postal code, because a changed code empties it.
  form.setFields({ number: '77' })
  return form
}

describe('the postal code fills in the place', () => {
  test('only the answer for the last one counts, and the customer types what it does not tell', async () => {
    const form = await openFilledForm()
    expect(form.typed).toMatchObject({ street: 'Avenida Paulista', city: 'São Paulo', state: 'SP' })
    expect(form).toMatchObject({ isStreetEditable: false, isNeighborhoodEditable: false })

    // Holds back the reply for the first code, so that it arrives after the reply for the second
    // one. If the form took whichever reply came last, it would end with the place of 30130-010.
    const release = sandbox.hold('/30130010')
    form.setFields({ zipCode: '30130-010' })
    form.setFields({ zipCode: '01310-200' })
    // The old place disappears as soon as the code changes, before a reply is there. Otherwise the
    // street of one code could be saved with another.
    expect(form.typed).toMatchObject({ street: '', number: '', city: '' })
    await waitForSearch(form)
    await release()
    // For this code the lookup tells the city but no street. The street therefore stays empty and
    // can be typed, whereas 01310-100 filled it in and locked it.
    expect(form.typed).toMatchObject({ zipCode: '01310-200', street: '', city: 'São Paulo' })
    expect(form).toMatchObject({ isStreetEditable: true, isNeighborhoodEditable: true })
  })

  test('an incomplete or unknown one, or one that could not be looked up, is an error', async () => {
    const form = await openFilledForm()
    // Reads `typed` at each call, so the same helper gives the error for whichever code is in the
    // form at that moment.
    const getError = () => form.validateZipCode(form.typed.zipCode)
    expect(getError()).toBeUndefined()
    form.setFields({ zipCode: '01310-10' })
    expect(getError()).toBe('ex: 12345-678')
    form.setFields({ zipCode: '12345-999' })
    await waitForSearch(form)
    expect(getError()).toBe('Cep inválido')

    // A failed lookup says nothing about the code itself, so the customer gets a text that asks
    // for another try instead of the one for an invalid code.
    sandbox.answer('/30130010', 500)
    form.setFields({ zipCode: '30130-010' })
    await waitForSearch(form)
    expect(getError()).toBe('Não foi possível buscar o CEP. Tente novamente')
    sandbox.heal()
    form.setFields({ number: '12' })
    // Repeats the lookup for the unchanged code. Unlike a changed code, this keeps the number 12
    // that was typed in the meantime.
    await form.loadAddressByZipCode()
    expect(getError()).toBeUndefined()
    expect(form.typed).toMatchObject({ city: 'Belo Horizonte', number: '12' })
  })
})

describe('a new address', () => {
  // Each row holds the failure, the number of addresses stored after the first try, and the notice
  // of that try. In the last row these disagree: the address is stored, but with the reply lost
  // and the list out of reach the form can't know it, so it reports a failure.
  test.each<[string, () => unknown, number, string]>([
    ['no failure', () => {}, 1, 'Endereço criado com sucesso'],
    ['a lost reply', () => sandbox.lose('POST'), 1, 'Endereço criado com sucesso'],
    ['a list that lags behind', () => keepOldList('/enderecos', [], 5), 1, 'Endereço criado com sucesso'],
    ['a request that never arrives', () => sandbox.drop('POST'), 0, 'Falha ao criar novo endereço'],
    [
      'no connection after it was sent',
      () => [sandbox.lose('POST'), sandbox.drop('/enderecos')],
      1,
      'Falha ao criar novo endereço',
    ],
  ])('with %s it is saved once, however often the customer tries', async (_, fail, count, notice) => {
    const form = await openFilledForm()
    fail()
    await form.saveAndClose()
    expect(getSaved(bruno)).toHaveLength(count)
    expect(notices).toEqual([notice])
    sandbox.heal()
    // The form stays open only after a failure. In the last row this second try must find the
    // stored address instead of sending it again, so the count stays 1. In the row where the
    // request never arrived, it creates the address, and the count goes from 0 to 1.
    if (getPages().at(-1) === 'NewAddressPage') await form.saveAndClose()
    expect(notices.at(-1)).toBe('Endereço criado com sucesso')
    // `toMatchObject` also compares the length of an array, so a second address would fail here.
    // `openFilledForm` types neither a phone number nor a recipient; the form has them already.
    expect(getSaved(bruno)).toMatchObject([{ numero: '77', ddd: '21', telefone: '998877665', responsavel: 'Bruno Costa Alves' }])
    expect(scope.userController.user!.addresses).toHaveLength(1)
    expect(getPages()).toEqual(['HomePage'])
  })

  test('after a lost reply it is not saved twice, even if the service spells the city differently', async () => {
    const form = await openFilledForm()
    sandbox.lose('POST')
    sandbox.drop('/enderecos')
    await form.saveAndClose()
    sandbox.heal()
    // Changes the stored record between the two tries. The second try has to recognise the address
    // although its city is no longer spelled as the form sent it, or it would create a duplicate.
    getSaved(bruno)[0]!.cidade = 'SAO PAULO'
    await form.saveAndClose()
    expect(notices).toEqual(['Falha ao criar novo endereço', 'Endereço criado com sucesso'])
    expect(getSaved(bruno)).toMatchObject([{ numero: '77' }])
  })

  test('an address that loads only after the form has opened is not taken for the new one', async () => {
    const user = await signIn(ana)
    const [first] = user.addresses
    // The form is created while the user seems to have no address, so the one that is put back two
    // lines later looks as if it had appeared since.
    user.addresses = []
    const form = new NewAddressController(undefined, user, {})
    user.addresses = [first!]
    form.setFields({ zipCode: '01310-100' })
    await waitForSearch(form)
    // Takes over the number of the late address to make the typed one resemble it. As the POST is
    // dropped, a success notice could only mean that the old address was mistaken for the new one.
    form.setFields({ number: first!.number })
    sandbox.drop('POST')
    await form.saveAndClose()
    expect(notices).toEqual(['Falha ao criar novo endereço'])
    // otherwise the app would look for this address in the next tests, before it sends another one
    sandbox.heal()
    await form.saveAndClose()
  })

  test('a refusal keeps the typed texts and is shown at its field until the customer changes it', async () => {
    const form = await openFilledForm()
    form.setFields({ phone: '(21) 123' })
    await form.saveAndClose()
    expect(notices).toEqual(['Telefone inválido.'])
    expect(form.getRefusal('phone')).toBe('Telefone inválido.')
    expect(form.typed).toMatchObject({ phone: '(21) 123', number: '77' })
    expect(getPages()).toEqual(['HomePage', 'NewAddressPage'])
    // The refusal belongs to the text that was sent, so any change of the field clears it. Nothing
    // has been sent again at this point, and the new text has not been judged.
    form.setFields({ phone: '(21) 1234' })
    expect(form.getRefusal('phone')).toBeNull()
  })

  // Each row gives where the form was opened from and the stack expected after saving. With
  // `isFromList` the list below closes along with the form; with `isFirst` the customer goes on to
  // the delivery step instead of stopping at the home page.
  test.each<[string, FormOrigin, string[]]>([
    ['the account', {}, ['HomePage']],
    ['the delivery step', { isDeliveryFlow: true }, ['HomePage']],
    ['the list of addresses to choose from', { isDeliveryFlow: true, isFromList: true }, ['HomePage']],
    ['an order without any address', { isDeliveryFlow: true, isFirst: true }, ['HomePage', 'OrderSelectDeliveryPage']],
  ])('opened from %s, the saved form leads to the right page', async (_, origin, expectedPages) => {
    const form = await openFilledForm(bruno, origin)
    await form.saveAndClose()
    expect(getPages()).toEqual(expectedPages)
    expect(scope.userController.revalidateDelivery).toBe(!!origin.isDeliveryFlow)
  })

  test('the saved form and the list below it also close under another page', async () => {
    const form = await openFilledForm(bruno, { isDeliveryFlow: true, isFromList: true })
    // With another page on top, closing has to find the form and the list by their entries. Simply
    // going back twice would close the notifications and leave the list open.
    void push('NotificationsPage')
    await form.saveAndClose()
    expect(getPages()).toEqual(['HomePage', 'NotificationsPage'])
  })
})

test('a changed address becomes the main one', async () => {
  const user = await signIn(ana)
  const { id } = user.addresses[1]!
  // Without a page id the form isn't tied to the stack, which this test doesn't look at. The last
  // argument selects the address to change.
  const form = new NewAddressController(undefined, user, {}, id)
  await vi.waitFor(() => expect(form.typed.city).toBe('Campinas'))
  form.setHasNoNumber(true)
  // The change reaches the service but its reply doesn't, so the success notice below has to rest
  // on something other than that reply.
  sandbox.lose('PUT')
  await form.saveAndClose()
  expect(notices).toEqual(['Endereço atualizado com sucesso'])
  expect(getSaved(ana).find(address => address.id === id)).toMatchObject({ numero: 'S/N' })
  expect(getMain(ana)).toBe(id)
  expect(user.mainAddress!.id).toBe(id)
})

test.each([
  ['while its form is open', false],
  ['before its form opens', true],
])('if an address is removed on another phone %s, the customer is told and gets back to the list', async (_, isEarlier) => {
  const user = await signIn(ana)
  const { id } = user.addresses[1]!
  // Marks the stored record as inactive without telling the app, as a removal on another device
  // would. The user's own list still has the address afterwards.
  const remove = () => Object.assign(getSaved(ana).find(address => address.id === id)!, { isActive: false })
  void push('AddressPage')
  void push('NewAddressPage')
  if (isEarlier) remove()
  const form = new NewAddressController(stack.top!.id, user, {}, id)
  // If the address was removed earlier, opening the form is enough to discover it and nothing is
  // saved. Otherwise the form must have loaded first, so that only saving can discover it.
  if (!isEarlier) {
    await vi.waitFor(() => expect(form.typed.city).toBe('Campinas'))
    remove()
    form.setHasNoNumber(true)
    await form.saveAndClose()
  }
  await vi.waitFor(() => expect(getPages()).toEqual(['HomePage', 'AddressPage']))
  expect(notices).toEqual(['Este endereço não existe mais'])
  expect(user.addresses).toHaveLength(1)
})

test('if somebody else signs in while an address is being saved, they see no notice and keep their delivery', async () => {
  const form = await openFilledForm(bruno, { isDeliveryFlow: true })
  const release = sandbox.hold('POST https://client.sandbox/cliente/endereco')
  // Not awaited here, because it can't end before `release` is called.
  const isSaved = form.saveAndClose()
  // Uses the same controller rather than the `signIn` helper, so a delivery flag set by the late
  // reply would show up on the object that is checked below.
  await scope.userController.signIn(ana)
  await release()
  await isSaved
  expect(getSaved(bruno)).toHaveLength(1)
  expect(notices).toEqual([])
  expect(scope.userController.revalidateDelivery).toBe(false)
})

describe('if the service’s list lacks a change', () => {
  // Takes the saved addresses at the moment of the call, so it has to be called before the change
  // that the old list is meant to lack.
  const keepListOf = (code: number, seconds?: number) =>
    keepOldList('/enderecos', { results: { response: true, value: getSaved(code) } }, seconds)

  async function openSecondAddress() {
    const user = await signIn(ana)
    const form = new NewAddressController(undefined, user, {}, user.addresses[1]!.id)
    await vi.waitFor(() => expect(form.value).toBeDefined())
    return form
  }

  // Goes through `scope` at each call, since a `signIn` replaces the controller and with it the
  // user.
  const getAddresses = () => scope.userController.user!.addresses

  // In each row the first function prepares the change and returns it unexecuted, the second reads
  // the value the customer would see, and the last is that value once the change counts.
  test.each<[string, () => Promise<() => Promise<unknown>>, () => unknown, unknown]>([
    [
      'changes the main one',
      async () => {
        const form = await openSecondAddress()
        // Saving also makes an address the main one. After this first save the second address is
        // the main one and comes first in the list, so the next save changes an address that is
        // already the main one.
        await form.saveAndClose()
        form.setFields({ number: '99' })
        // Handed over without its form, so `saveAndClose` has to stay usable when it is called as
        // a plain function.
        return form.saveAndClose
      },
      () => getAddresses()[0]!.number,
      '99',
    ],
    ['changes another one', async () => (await openSecondAddress()).saveAndClose, () => getAddresses()[0]!.city, 'Campinas'],
    [
      'chooses one',
      async () => {
        const user = await signIn(ana)
        return () => new AddressController(ana).makePlaceMain(user.addresses[1]!.id)
      },
      () => getAddresses()[0]!.city,
      'Campinas',
    ],
    [
      'removes one',
      async () => {
        const user = await signIn(ana)
        return () => new AddressController(ana).deleteAddress(user.addresses[1]!.id)
      },
      () => getAddresses().length,
      1,
    ],
    [
      'corrects a new one whose first reply got lost',
      async () => {
        const form = await openFilledForm(ana)
        sandbox.lose('POST')
        sandbox.drop('/enderecos')
        await form.saveAndClose()
        sandbox.heal()
        // The first version is already stored, though the form was told of a failure. The next
        // save therefore has to correct that entry to number 99 rather than add another.
        form.setFields({ number: '99' })
        return form.saveAndClose
      },
      () => getAddresses().at(-1)!.number,
      '99',
    ],
  ])('when the customer %s, the change counts, also if other pages load the list', async (_, open, read, expected) => {
    const change = await open()
    // Makes sure that the expected value isn't there beforehand; otherwise the checks below would
    // pass without any change.
    expect(read()).not.toBe(expected)
    keepListOf(ana, 5)
    await change()
    expect(read()).toBe(expected)
    // Loads the list once more, as another page would. A reply that still lacks the change must
    // not undo what the customer already sees.
    await new AddressController(ana).load()
    expect(read()).toBe(expected)
  })

  test('the list is loaded four times; if it is still empty after a first address, the customer isn’t asked for it again', async () => {
    const form = await openFilledForm()
    const countWaits = keepListOf(bruno)
    await form.saveAndClose()
    // Three waits lie between four loads.
    expect(countWaits()).toBe(3)
    expect(getAddress.isOutdated()).toBe(true) // so the delivery step loads the addresses again
    // An empty list straight after a first address was saved counts as a failed load, not as a
    // customer without addresses. That would make the delivery step ask for the address again.
    expect((await getAddress()).failure).toEqual({ reason: 'failing' })
    sandbox.heal()
    await getAddress()
    expect([getAddresses().length, getAddress.isOutdated()]).toEqual([1, false])
  })

  test('a first address isn’t saved twice if the app restarts before the list has it', async () => {
    await (await openFilledForm()).saveAndClose()
    // The service answers properly but without the new address, so the second sign-in starts with
    // no addresses and the new controller can't know of the first save.
    sandbox.answer('/enderecos', 200, { results: [] })
    const form = await openFilledForm() // signs in again
    expect(getAddresses()).toEqual([])
    sandbox.heal()
    // The second form holds the same texts as the first. With the list up to date again, saving
    // finds the existing address: one is stored, yet the customer is told of a success.
    await form.saveAndClose()
    expect([getSaved(bruno).length, getAddresses().length, notices.at(-1)]).toEqual([1, 1, 'Endereço criado com sucesso'])
  })

  test('only because the service writes it in capitals, or because nothing has changed, nobody has to wait', async () => {
    const form = await openSecondAddress()
    await form.saveAndClose()
    const countWaits = keepListOf(ana)
    sandbox.heal() // the list is up to date, and only the waits are counted
    // Keeps the function from before the spy. If the mock called `globalThis.fetch`, it would call
    // itself without end.
    const { fetch } = globalThis
    const listInCapitals = vi.spyOn(globalThis, 'fetch').mockImplementation(async (...request) => {
      const answer = await fetch(...request)
      const isList = String(request[0]).includes('/enderecos')
      // Only replies with the list are rewritten; the others pass through untouched. The body is
      // read as text and put into a new `Response`, because a body can be read only once.
      return isList ? new Response((await answer.text()).replace(/"fundos"/gi, '"FUNDOS"')) : answer
    })
    // The first round changes the complement, the second changes only its case, and the third
    // changes nothing. In each of them the list says "FUNDOS", and that has to count as the
    // customer's text.
    for (const complement of ['Fundos', 'fundos', 'fundos']) {
      form.setFields({ complement })
      await form.saveAndClose()
      expect(getAddresses()[0]!.complement).toBe('FUNDOS')
    }
    listInCapitals.mockRestore()
    expect(countWaits()).toBe(0)
  })

  test('the list isn’t loaded again once the customer has signed out, and the next customer doesn’t wait for the change', async () => {
    const form = await openSecondAddress()
    keepListOf(ana)
    // The first wait signs the customer out, which places the sign-out exactly between the first
    // load of the old list and the next one.
    vi.mocked(waiting.wait).mockImplementationOnce(() => scope.userController.signOut())
    // Clearing drops the requests made while the form was opened, so the count covers only those
    // from here on.
    const fetch = vi.spyOn(sandbox, 'fetch').mockClear()
    await form.saveAndClose()
    const countLoads = () => fetch.mock.calls.filter(([{ url }]) => url.includes('/enderecos')).length
    expect([countLoads(), notices]).toEqual([1, []])
    sandbox.heal()
    await signIn(bruno)
    // Forgets the requests of the sign-in, so that the single load counted below is the one from
    // `getAddress`. More than one would mean that Bruno waits for Ana's change.
    fetch.mockClear()
    await getAddress()
    expect(countLoads()).toBe(1)
  })
})

test('while a gateway answers 404 for the service, no address counts as removed, and the typed texts stay', async () => {
  const user = await signIn(ana)
  void push('AddressPage')
  void push('NewAddressPage')
  const form = new NewAddressController(stack.top!.id, user, {}, user.addresses[1]!.id)
  await vi.waitFor(() => expect(form.value).toBeDefined())
  form.setFields({ number: '99' })
  // Replaces the replies of the whole service. A 404 from something in between looks like the one
  // for a missing address, but must neither close the form nor remove anything from the list.
  sandbox.answer('client.sandbox', 404, {})
  await form.saveAndClose()
  expect([getPages().at(-1), form.typed.number, notices]).toEqual(['NewAddressPage', '99', ['Falha ao atualizar endereço']])
  expect(await new AddressController(ana).deleteAddress(user.addresses[1]!.id)).toBe(false)
  await scope.userController.updateUser(ana)
  expect(scope.userController.user!.addresses).toHaveLength(2)
})

test('a new address whose reply got lost isn’t sent again while a gateway answers 404 for the list', async () => {
  const form = await openFilledForm(ana)
  const count = getSaved(ana).length
  sandbox.lose('POST')
  sandbox.answer('/enderecos', 404, {})
  await form.saveAndClose()
  sandbox.heal()
  // `heal` also took away the 404 for the list, so it is set again. The POST would now get
  // through, and a form that sent it without having read the list would store the address twice.
  sandbox.answer('/enderecos', 404, {})
  await form.saveAndClose()
  expect(notices).toEqual(['Falha ao criar novo endereço', 'Falha ao criar novo endereço'])
  sandbox.heal()
  await form.saveAndClose()
  // Exactly one more than before the three tries.
  expect([getSaved(ana).length, notices.at(-1)]).toEqual([count + 1, 'Endereço criado com sucesso'])
})

test("a customer can't open the address of another one", async () => {
  const { id } = getSaved(ana)[0]!
  const user = await signIn(bruno)
  scope.userController.setZipCodeShippingSimulator('30130010')
  // The id belongs to Ana while Bruno is signed in, so the form has to end with a failure and
  // without showing any of her texts.
  const form = new NewAddressController(undefined, user, {}, id)
  await vi.waitFor(() => expect(form.failure).toBeDefined())
  expect(form.typed.street).toBe('')
  await scope.userController.signOut()
  expect(scope.userController.zipCodeShippingSimulator).toBe('')
})

describe('after a freight simulation, its postal code', () => {
  const simulated = '30130010'
  const getSecondAddress = () => getSaved(ana)[1]!.id

  async function openSavedAddress() {
    const form = new NewAddressController(undefined, await signIn(ana), {}, getSecondAddress())
    await vi.waitFor(() => expect(form.typed.city).toBe('Campinas'))
    return form
  }

  async function openList() {
    await signIn(ana)
    return new AddressController(ana)
  }

  // Each row prepares a change, adds a failure and gives the postal code expected afterwards. What
  // decides is whether the change was saved: a list that fails to load still clears the code,
  // while a dropped PUT keeps it.
  test.each<[string, () => Promise<() => Promise<unknown>>, () => void, string]>([
    ['is forgotten when the customer saves an address', async () => (await openFilledForm()).saveAndClose, () => {}, ''],
    ['is forgotten when they change one', async () => (await openSavedAddress()).saveAndClose, () => {}, ''],
    ['is forgotten when they choose one', async () => chooseSecond(await openList()), () => {}, ''],
    ['is forgotten when they remove one', async () => removeSecond(await openList()), () => {}, ''],
    [
      'is forgotten even if the list can’t be loaded again',
      async () => chooseSecond(await openList()),
      () => sandbox.drop('/enderecos'),
      '',
    ],
    ['stays if the choice isn’t saved', async () => chooseSecond(await openList()), () => sandbox.drop('PUT'), simulated],
  ])('%s', async (_, open, fail, expected) => {
    const change = await open()
    // Set only after `open`, because signing in there replaces the controller, and a code set
    // earlier would stay on the old one.
    scope.userController.setZipCodeShippingSimulator(simulated)
    fail()
    await change()
    expect(scope.userController.zipCodeShippingSimulator).toBe(expected)
    // otherwise the next test's list would still be expected to have this change
    sandbox.heal()
    await getAddress()
  })

  // The simulated code is put into the form with its hyphen, 30130010 as 30130-010. The code
  // 13010111 belongs to a saved address, so the form for a new one starts empty.
  test.each([
    ['begins the form for a new address', simulated, '30130-010'],
    ['doesn’t, if a saved address has it', '13010111', ''],
  ])('%s', async (_, zipCode, expected) => {
    const user = await signIn(ana)
    scope.userController.setZipCodeShippingSimulator(zipCode)
    expect(new NewAddressController(undefined, user, {}).typed.zipCode).toBe(expected)
  })

  // Defined below the table that uses it. That works because the table's functions run only once
  // the whole `describe` block has been evaluated.
  const chooseSecond = (list: AddressController) => () => list.makePlaceMain(getSecondAddress())
  const removeSecond = (list: AddressController) => () => list.deleteAddress(getSecondAddress())
})

describe('the list', () => {
  test('loses an address that another phone has removed as soon as it opens', async () => {
    const user = await signIn(ana)
    const [first] = getSaved(ana)
    findCustomer(ana)!.addresses = [first!]
    // The new controller first shows the two addresses the user already has. The test asks for no
    // load, so the removal below has to come from one that opening the list starts.
    expect(new AddressController(ana).value).toHaveLength(2)
    await vi.waitFor(() => expect(user.addresses.map(({ id }) => id)).toEqual([first!.id]))
  })

  // The last value tells whether choosing the second address succeeds. A lost reply and an
  // unreachable list still count as success, because the service has saved the choice.
  test.each([
    ['no failure', () => {}, true],
    ['a lost reply', () => sandbox.lose('PUT'), true],
    ['a request that never arrives', () => sandbox.drop('PUT'), false],
    ['a failing service', () => sandbox.answer('PUT', 500), false],
    ['no connection for the list', () => sandbox.drop('/enderecos'), true],
  ])('shows what the service has saved after %s', async (_, fail, isDone) => {
    const user = await signIn(ana)
    const controller = new AddressController(ana)
    const [first, second] = user.addresses.map(({ id }) => id)
    fail()
    expect(await controller.makePlaceMain(second!)).toBe(isDone)
    expect(getMain(ana)).toBe(isDone ? second : first)
    // Also holds when the list can't be loaded again, so the choice has to reach the user's
    // addresses without it.
    expect(user.mainAddress!.id).toBe(getMain(ana))
    // `deleteAddress` loads the list first, and sends nothing if that fails
    sandbox.heal()
    fail()
    const isRemoved = await controller.deleteAddress(first!)
    sandbox.heal()
    await controller.load()
    // Whether the removal succeeds differs between the failures, so the test doesn't fix the
    // result. It requires that the returned value, the user's list and the stored records agree.
    expect(user.addresses.some(({ id }) => id === first)).toBe(!isRemoved)
    expect(getSaved(ana).some(({ id }) => id === first)).toBe(!isRemoved)
  })

  test('an address is removed even if somebody else signs in while the removal waits for another change', async () => {
    const user = await signIn(ana)
    const [first, second] = user.addresses.map(({ id }) => id)
    const release = sandbox.hold('PUT')
    const isMain = new AddressController(ana).makePlaceMain(first!)
    // Started while the first change is held back, so it has to wait its turn. Neither call is
    // awaited before `release`, or the test would hang.
    const isRemoved = new AddressController(ana).deleteAddress(second!)
    // By the time the removal is sent, the current user is Bruno. It still has to concern Ana's
    // address, for which the controller was created.
    await signIn(bruno)
    await release()
    await Promise.all([isMain, isRemoved])
    expect(getSaved(ana).map(({ id }) => id)).toEqual([first])
  })
})

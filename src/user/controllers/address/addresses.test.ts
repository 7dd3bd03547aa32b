import { beforeEach, describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { OurSnackbar } from '#/core/OurSnackbar'
import { push, replaceAll, stack } from '#/routes/stack'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { AddressController } from './AddressController'
import { NewAddressController } from './NewAddressController'
import type { FormOrigin } from './PlaceFormController'

const ana = 1001
const bruno = 1003
const before = new Map([ana, bruno].map(code => [code, structuredClone(findCustomer(code)!.addresses)]))

let notices: string[]
const kept = (code: number) => findCustomer(code)!.addresses.filter(({ isActive }) => isActive)
const pages = () => stack.entries.map(({ name }) => name)
const main = (code: number) => kept(code).find(({ bitPrincipal }) => bitPrincipal)?.id

beforeEach(() => {
  for (const [code, addresses] of before) findCustomer(code)!.addresses = structuredClone(addresses)
  notices = []
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
})

async function signIn(code: number) {
  scope.userController = new UserController()
  await scope.userController.signIn(code)
  void replaceAll('HomePage')
  return scope.userController.user!
}

const found = (form: NewAddressController) => vi.waitFor(() => expect(form.isSearching).toBe(false))

/** The form as a customer would open it, filled in and ready to be sent. */
async function filledIn(code = bruno, road: FormOrigin = {}) {
  const user = await signIn(code)
  if (road.isFromList) void push('AddressPage', { isSelection: true })
  void push('NewAddressPage')
  const form = new NewAddressController(stack.top!.id, user, road)
  form.setOwnFields({ addressType: 'Casa' })
  form.setFields({ zipCode: '01310-100' })
  await found(form)
  form.setFields({ number: '77' })
  return form
}

describe('the postal code fills in the place', () => {
  test('only the answer for the last one counts, and what it does not tell is left to the customer', async () => {
    const form = await filledIn()
    expect(form.typed).toMatchObject({ street: 'Avenida Paulista', city: 'São Paulo', state: 'SP' })
    expect(form).toMatchObject({ isStreetEditable: false, isNeighborhoodEditable: false })

    const release = sandbox.hold('/30130010')
    form.setFields({ zipCode: '30130-010' })
    form.setFields({ zipCode: '01310-200' })
    expect(form.typed).toMatchObject({ street: '', number: '', city: '' })
    await found(form)
    await release()
    expect(form.typed).toMatchObject({ zipCode: '01310-200', street: '', city: 'São Paulo' })
    expect(form).toMatchObject({ isStreetEditable: true, isNeighborhoodEditable: true })
  })

  test('one that is cut short, unknown, or not looked up keeps the form from being sent', async () => {
    const form = await filledIn()
    const fault = () => form.validateZipCode(form.typed.zipCode)
    expect(fault()).toBeUndefined()
    form.setFields({ zipCode: '01310-10' })
    expect(fault()).toBe('ex: 12345-678')
    form.setFields({ zipCode: '12345-999' })
    await found(form)
    expect(fault()).toBe('Cep inválido')

    sandbox.answer('/30130010', 500)
    form.setFields({ zipCode: '30130-010' })
    await found(form)
    expect(fault()).toBe('Não foi possível buscar o CEP. Tente novamente')
    sandbox.heal()
    form.setFields({ number: '12' })
    await form.searchZipCode()
    expect(fault()).toBeUndefined()
    expect(form.typed).toMatchObject({ city: 'Belo Horizonte', number: '12' })
  })
})

/** The service's own yes reaches its list a moment later. */
function emptyList() {
  sandbox.answer('/enderecos', 200, [])
  setTimeout(sandbox.heal, 1000)
}

describe('a new address', () => {
  test.each<[string, () => unknown, number, string]>([
    ['no mishap', () => {}, 1, 'Endereço criado com sucesso'],
    ['a lost reply', () => sandbox.lose('POST'), 1, 'Endereço criado com sucesso'],
    ['a list that lags behind', emptyList, 1, 'Endereço criado com sucesso'],
    ['a request that never arrives', () => sandbox.drop('POST'), 0, 'Falha ao criar novo endereço'],
    [
      'no connection after it was sent',
      () => [sandbox.lose('POST'), sandbox.drop('/enderecos')],
      1,
      'Falha ao criar novo endereço',
    ],
  ])('%s: it is there once, however often the customer tries', async (_, fail, count, notice) => {
    const form = await filledIn()
    fail()
    await form.save()
    expect(kept(bruno)).toHaveLength(count)
    expect(notices).toEqual([notice])
    sandbox.heal()
    if (pages().at(-1) === 'NewAddressPage') await form.save()
    expect(notices.at(-1)).toBe('Endereço criado com sucesso')
    expect(kept(bruno)).toMatchObject([{ numero: '77', ddd: '21', telefone: '998877665', responsavel: 'Bruno Costa Alves' }])
    expect(scope.userController.user!.addresses).toHaveLength(1)
    expect(pages()).toEqual(['HomePage'])
  })

  test('a lost reply to one whose town the service spells otherwise: it is not made twice', async () => {
    const form = await filledIn()
    sandbox.lose('POST')
    sandbox.drop('/enderecos')
    await form.save()
    sandbox.heal()
    kept(bruno)[0]!.cidade = 'SAO PAULO'
    await form.save()
    expect(notices).toEqual(['Falha ao criar novo endereço', 'Endereço criado com sucesso'])
    expect(kept(bruno)).toMatchObject([{ numero: '77' }])
  })

  test('one that came later than the form is not taken for the new one', async () => {
    const user = await signIn(ana)
    const [first] = user.addresses
    user.addresses = []
    const form = new NewAddressController(undefined, user, {})
    user.addresses = [first!]
    form.setFields({ zipCode: '01310-100' })
    await found(form)
    form.setFields({ number: first!.number })
    sandbox.drop('POST')
    await form.save()
    expect(notices).toEqual(['Falha ao criar novo endereço'])
  })

  test('a refusal keeps what was typed, and stands beside its field until that is changed', async () => {
    const form = await filledIn()
    form.setFields({ phone: '(21) 123' })
    await form.save()
    expect(notices).toEqual(['Telefone inválido.'])
    expect(form.getRefusal('phone')).toBe('Telefone inválido.')
    expect(form.typed).toMatchObject({ phone: '(21) 123', number: '77' })
    expect(pages()).toEqual(['HomePage', 'NewAddressPage'])
    form.setFields({ phone: '(21) 1234' })
    expect(form.getRefusal('phone')).toBeNull()
  })

  test.each<[string, FormOrigin, string[]]>([
    ['from the account', {}, ['HomePage']],
    ['for a choice', { isDeliveryFlow: true }, ['HomePage']],
    ['from the list of a choice', { isDeliveryFlow: true, isFromList: true }, ['HomePage']],
    ['the first one of an order', { isDeliveryFlow: true, isFirst: true }, ['HomePage', 'OrderSelectDeliveryPage']],
  ])('%s: where it leads', async (_, road, left) => {
    const form = await filledIn(bruno, road)
    await form.save()
    expect(pages()).toEqual(left)
    expect(scope.userController.revalidateDelivery).toBe(!!road.isDeliveryFlow)
  })

  test('below another page it leaves all the same, with the list that waited for it', async () => {
    const form = await filledIn(bruno, { isDeliveryFlow: true, isFromList: true })
    void push('NotificationsPage')
    await form.save()
    expect(pages()).toEqual(['HomePage', 'NotificationsPage'])
  })
})

test('an address is changed, and becomes the main one', async () => {
  const user = await signIn(ana)
  const { id } = user.addresses[1]!
  const form = new NewAddressController(undefined, user, {}, id)
  await vi.waitFor(() => expect(form.typed.city).toBe('Campinas'))
  form.setNoNumber(true)
  sandbox.lose('PUT')
  await form.save()
  expect(notices).toEqual(['Endereço atualizado com sucesso'])
  expect(kept(ana).find(each => each.id === id)).toMatchObject({ numero: 'S/N' })
  expect(main(ana)).toBe(id)
  expect(user.mainAddress!.id).toBe(id)
})

test.each([
  ['while its form is open', false],
  ['before its form opens', true],
])('an address that is removed elsewhere %s: said, and back to the list', async (_, isEarlier) => {
  const user = await signIn(ana)
  const { id } = user.addresses[1]!
  const remove = () => Object.assign(kept(ana).find(each => each.id === id)!, { isActive: false })
  void push('AddressPage')
  void push('NewAddressPage')
  if (isEarlier) remove()
  const form = new NewAddressController(stack.top!.id, user, {}, id)
  if (!isEarlier) {
    await vi.waitFor(() => expect(form.typed.city).toBe('Campinas'))
    remove()
    form.setNoNumber(true)
    await form.save()
  }
  await vi.waitFor(() => expect(pages()).toEqual(['HomePage', 'AddressPage']))
  expect(notices).toEqual(['Este endereço não existe mais'])
  expect(user.addresses).toHaveLength(1)
})

test('what is saved late tells nothing to whoever has signed in since, nor is their delivery chosen anew', async () => {
  const form = await filledIn(bruno, { isDeliveryFlow: true })
  const release = sandbox.hold('POST https://client.sandbox/cliente/endereco')
  const isSaved = form.save()
  await scope.userController.signIn(ana)
  await release()
  await isSaved
  expect(kept(bruno)).toHaveLength(1)
  expect(notices).toEqual([])
  expect(scope.userController.revalidateDelivery).toBe(false)
})

test("nobody gets to see the former customer's address", async () => {
  const { id } = kept(ana)[0]!
  const user = await signIn(bruno)
  scope.userController.setZipCodeShippingSimulator('30130010')
  const form = new NewAddressController(undefined, user, {}, id)
  await vi.waitFor(() => expect(form.failure).toBeDefined())
  expect(form.typed.street).toBe('')
  await scope.userController.signOut()
  expect(scope.userController.zipCodeShippingSimulator).toBe('')
})

describe('the list', () => {
  test('what another phone has removed leaves it as it opens', async () => {
    const user = await signIn(ana)
    const [first] = kept(ana)
    findCustomer(ana)!.addresses = [first!]
    expect(new AddressController(ana).value).toHaveLength(2)
    await vi.waitFor(() => expect(user.addresses.map(({ id }) => id)).toEqual([first!.id]))
  })

  test.each([
    ['no mishap', () => {}, true],
    ['a lost reply', () => sandbox.lose('PUT'), true],
    ['a request that never arrives', () => sandbox.drop('PUT'), false],
    ['a failing service', () => sandbox.answer('PUT', 500), false],
    ['no connection for the list', () => sandbox.drop('/enderecos'), true],
  ])('%s: it shows what the service holds', async (_, fail, isDone) => {
    const user = await signIn(ana)
    const controller = new AddressController(ana)
    const [first, second] = user.addresses.map(({ id }) => id)
    fail()
    expect(await controller.makeMain(second!)).toBe(isDone)
    expect(main(ana)).toBe(isDone ? second : first)
    expect(user.mainAddress!.id).toBe(main(ana))
    // a list that is in doubt is read before anything is sent
    sandbox.heal()
    fail()
    const isRemoved = await controller.deleteAddress(first!)
    sandbox.heal()
    await controller.load()
    expect(user.addresses.some(({ id }) => id === first)).toBe(!isRemoved)
    expect(kept(ana).some(({ id }) => id === first)).toBe(!isRemoved)
  })

  test('an address whose removal waits for another change goes, though somebody else has signed in by then', async () => {
    const user = await signIn(ana)
    const [first, second] = user.addresses.map(({ id }) => id)
    const release = sandbox.hold('PUT')
    const isMain = new AddressController(ana).makeMain(first!)
    const isRemoved = new AddressController(ana).deleteAddress(second!)
    await signIn(bruno)
    await release()
    await Promise.all([isMain, isRemoved])
    expect(kept(ana).map(({ id }) => id)).toEqual([first])
  })
})

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import * as dialogs from '#/routes/dialogs'
import { NewAddressController } from '#/user/controllers/address/NewAddressController'
import { NewCompanyController } from '#/user/controllers/company/NewCompanyController'
import { createOnce } from '#/user/controllers/createOnce'
import { getAddress } from '#/user/controllers/customerLoaders'
import { createList } from '#/user/controllers/favorites/createList'
import { FavoritesController } from '#/user/controllers/favorites/FavoritesController'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import { getFavoriteLists } from '#sandbox/favorites/lists'
import { sandbox } from '#sandbox/index'

const ana = 1001
const buyer = 1002
const bruno = 1003

beforeEach(() => {
  scope.userController = new UserController()
  scope.favoritesController = new FavoritesController()
})

type PlaceForm = NewAddressController | NewCompanyController

async function placed<Form extends PlaceForm>(form: Form) {
  form.setFields({ zipCode: '01310-100', phone: '(11) 987651234' })
  await vi.waitFor(() => expect(form.isSearching).toBe(false))
  form.setFields({ number: '77' })
  return form
}

async function address() {
  await scope.userController.signIn(ana)
  const form = await placed(new NewAddressController(undefined, scope.userController.user!, {}))
  form.setOwnFields({ addressType: 'Casa' })
  return {
    save: (complement: string) => {
      form.setFields({ complement })
      return form.save()
    },
    kept: () => findCustomer(ana)!.addresses.map(each => each.complemento),
  }
}

async function company() {
  await scope.userController.signIn(buyer)
  const form = await placed(new NewCompanyController(undefined, buyer, {}))
  form.setOwnFields({ cnpj: '12.ABC.345/01DE-35', invoiceEmail: 'nf@valeforte.sandbox', contributorType: 'NAO_CONTRIBUINTE' })
  return {
    save: (corporateName: string) => {
      form.setOwnFields({ corporateName })
      return form.save()
    },
    kept: () => findCustomer(buyer)!.companies.map(each => each.nomeRazaoSocial),
  }
}

const taxIds: Record<string, string> = { 'Apto 1': '11222333000181', 'Apto 2': '11444777000161' }

async function taxId() {
  await scope.userController.signIn(buyer)
  const form = await placed(new NewCompanyController(undefined, buyer, {}))
  form.setOwnFields({ corporateName: 'Vale Forte', invoiceEmail: 'nf@valeforte.sandbox', contributorType: 'NAO_CONTRIBUINTE' })
  return {
    save: (name: string) => {
      form.setOwnFields({ cnpj: taxIds[name] })
      return form.save()
    },
    kept: () =>
      findCustomer(buyer)!.companies.map(({ cpfCnpj }) => Object.keys(taxIds).find(name => taxIds[name] === cpfCnpj) ?? cpfCnpj),
  }
}

/** Its dialog closes with the test. */
async function list() {
  await scope.userController.signIn(ana)
  const open = vi.spyOn(dialogs, 'open').mockResolvedValue(undefined as never)
  void createList([], 'Salvar')
  const { onConfirm } = open.mock.calls[0]![1] as { onConfirm: (name: string, isPublic: boolean) => Promise<boolean> }
  return {
    save: (name: string) => onConfirm('Marcenaria', name === 'Apto 1'),
    kept: () =>
      getFavoriteLists(ana).map(({ name, isPublic }) => (name === 'Marcenaria' ? (isPublic ? 'Apto 1' : 'Apto 2') : name)),
  }
}

test.each([
  ['an address', address, '/enderecos'],
  ['a company', company, '/filiais'],
  ['a company’s tax id', taxId, '/filiais'],
  ['a list', list, '/listas/cliente'],
])('%s that arrived though its answer was lost is corrected by the next try, not made twice', async (_, form, place) => {
  const { save, kept } = await form()
  const before = kept()
  sandbox.lose('POST')
  sandbox.drop(place)
  await save('Apto 1')
  expect(kept()).toEqual([...before, 'Apto 1'])
  // nothing is sent while nobody can tell
  sandbox.heal()
  sandbox.drop(place)
  await save('Apto 2')
  expect(kept()).toEqual([...before, 'Apto 1'])

  sandbox.heal()
  await save('Apto 2')
  expect(kept()).toEqual([...before, 'Apto 2'])
})

describe('a form that is closed after a lost answer, and opened anew', () => {
  const user = () => scope.userController.user!
  const open = () => placed(new NewAddressController(undefined, user(), {}))
  const save = (form: NewAddressController, complement: string) => {
    form.setFields({ complement })
    return form.save()
  }
  const kept = (customer: number) => findCustomer(customer)!.addresses.map(({ complemento }) => complemento)

  test.each([
    ['nothing', 'the same', 'Sala 1', ['Sala 1'], undefined],
    ['nothing', 'a corrected one', 'Sala 2', ['Sala 2'], undefined],
    ['the list, which arrives while they type,', 'the same', 'Sala 1', ['Sala 1'], 'typing'],
    ['the list, where they have seen it,', 'another', 'Sala 2', ['Sala 1', 'Sala 2'], 'seen'],
  ])('%s came meanwhile, and then %s', async (_, __, complement, added, list) => {
    await scope.userController.signIn(ana)
    const before = kept(ana)
    const first = await open()
    sandbox.lose('POST')
    sandbox.drop('/enderecos')
    await save(first, 'Sala 1')
    sandbox.heal()
    if (list === 'seen') await getAddress()
    const second = await open()
    if (list === 'typing') await getAddress()
    await save(second, complement)
    expect(kept(ana)).toEqual([...before, ...added])
    // what is done is no doubt any more
    await save(await open(), 'Sala 3')
    expect(kept(ana)).toEqual([...before, ...added, 'Sala 3'])
  })

  test('somebody else’s own is not taken for it', async () => {
    await scope.userController.signIn(ana)
    const before = kept(ana)
    sandbox.lose('POST')
    sandbox.drop('/enderecos')
    await save(await open(), 'Sala 4')
    sandbox.heal()
    await scope.userController.signIn(bruno)
    await save(await open(), 'Sala 4')
    expect([kept(ana), kept(bruno)]).toEqual([[...before, 'Sala 4'], ['Sala 4']])
  })
})

test('a neighbour’s address is left alone, though it came up after the first try', async () => {
  const customer = findCustomer(ana)!
  const { save, kept } = await address()
  sandbox.drop('POST')
  await save('Apto 1')
  sandbox.heal()
  customer.addresses.push({ ...structuredClone(customer.addresses[0]!), id: 900, numero: '77', complemento: 'Apto 9' })
  await save('Apto 2')
  expect(kept().slice(-2)).toEqual(['Apto 9', 'Apto 2'])
  expect(customer.addresses.find(({ bitPrincipal }) => bitPrincipal)!.id).toBe(11)
})

test('a try that arrives just before the next one, which is refused for it, is changed at once', async () => {
  let kept: string | null = null
  const save = createOnce<string, string>({
    queue: 'letters',
    find: async () => kept,
    isSame: (thing, sent) => thing === sent,
    create: async sent => {
      if (sent === 'first') return
      kept = 'first'
      return { response: false, message: 'Já existe' }
    },
    change: async (_, sent) => {
      kept = sent
      return { response: true }
    },
  })
  expect(await save('first')).toMatchObject({ isDone: false, isUnclear: true })
  expect(await save('later')).toMatchObject({ isDone: true })
  expect(kept).toBe('later')
})

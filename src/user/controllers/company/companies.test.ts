import { beforeEach, describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { OurSnackbar } from '#/core/OurSnackbar'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { CompanyController } from './CompanyController'
import { NewCompanyController } from './NewCompanyController'

const buyer = 1002
const inactive = 2003
const before = structuredClone(findCustomer(buyer)!.companies)

let notices: string[]
const kept = () => findCustomer(buyer)!.companies

beforeEach(async () => {
  findCustomer(buyer)!.companies = structuredClone(before)
  scope.userController = new UserController()
  await scope.userController.signIn(buyer)
  notices = []
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
})

const found = (form: NewCompanyController) => vi.waitFor(() => expect(form.isSearching || form.isLoading).toBe(false))

async function filledIn() {
  const form = new NewCompanyController(undefined, buyer, {})
  form.setFields({ zipCode: '01310-100', phone: '(11) 987651234' })
  await found(form)
  form.setFields({ number: '5' })
  form.setOwnFields({
    cnpj: '12.ABC.345/01DE-35',
    corporateName: 'Vale Forte Letras',
    invoiceEmail: 'nf@valeforte.sandbox',
    contributorType: 'NAO_CONTRIBUINTE',
  })
  return form
}

describe('a new company', () => {
  test.each([
    ['no mishap', () => {}],
    ['a lost reply', () => sandbox.lose('POST')],
    ['a request that never arrives', () => sandbox.drop('POST')],
  ])('%s: it is there once, its tax id with its letters', async (_, fail) => {
    const form = await filledIn()
    fail()
    await form.save()
    sandbox.heal()
    if (notices.at(-1) === 'Falha ao criar nova empresa') await form.save()
    expect(notices.at(-1)).toBe('Empresa criada com sucesso')
    expect(kept().slice(before.length)).toMatchObject([
      { cpfCnpj: '12ABC34501DE35', rgIe: '', nomeRazaoSocial: 'Vale Forte Letras' },
    ])
  })

  test('what is wrong stands beside its field', async () => {
    const form = await filledIn()
    form.setOwnFields({ contributorType: '' })
    await form.save()
    expect(form.getRefusal('contributorType')).toBe('Selecionte um tipo de contribuinte!')
    form.setOwnFields({ contributorType: 'ORGAO_PUBLICO', cnpj: '18.276.450/0001-77' })
    await form.save()
    expect(form.getRefusal('cnpj')).toBe('Já existe este CNPJ cadastrado.')
    expect(form.ownFields.corporateName).toBe('Vale Forte Letras')
    expect(kept()).toHaveLength(before.length)
  })
})

test('a company is changed, and becomes the main one; one of another buyer is not shown', async () => {
  const form = new NewCompanyController(undefined, buyer, {}, 2002)
  await found(form)
  expect(form.ownFields.cnpj).toBe('TR.4V4.L30/0001-60')
  form.setFields({ complement: 'Galpão 2' })
  await form.save()
  expect(notices).toEqual(['Empresa atualizada com sucesso'])
  expect(kept()[1]).toMatchObject({ bitPrincipal: true, enderecos: [{ complemento: 'Galpão 2' }] })

  const other = new NewCompanyController(undefined, buyer, {}, 2004)
  await found(other)
  expect(other).toMatchObject({ failure: { reason: 'refused' }, ownFields: { cnpj: '' } })
})

test.each<[string, () => void, boolean]>([
  ['no mishap', () => {}, true],
  ['a lost reply', () => sandbox.lose('PUT'), true],
  ['a request that never arrives', () => sandbox.drop('PUT'), false],
  ['no connection after it was sent', () => [sandbox.lose('PUT'), sandbox.drop('/filiais')], false],
])('%s: a company is switched on once, and not off again by a second try', async (_, fail, isDone) => {
  const controller = new CompanyController()
  fail()
  expect(await controller.activeInactiveCompany(inactive, false)).toBe(isDone)
  sandbox.heal()
  expect(isDone || (await controller.activeInactiveCompany(inactive, false))).toBe(true)
  expect(kept().find(({ codCliente }) => codCliente === inactive)!.bitInativoPj).toBe(false)
  expect(scope.userController.user!.companies.some(({ isInactive }) => isInactive)).toBe(false)
})

test('a company that another phone has switched on meanwhile stays on', async () => {
  const controller = new CompanyController()
  kept().find(({ codCliente }) => codCliente === inactive)!.bitInativoPj = false
  expect(await controller.activeInactiveCompany(inactive, false)).toBe(true)
  expect(kept().some(({ bitInativoPj }) => bitInativoPj)).toBe(false)
})

/*
 * Saves an address and a company through the repository functions, then loads them again and
 * compares them with the form, so a field lost in either direction fails a test.
 */
import { expect, test } from 'vitest'
import { type AddressForm, getAllAddress, newAddress } from './addresses'
import { type CompanyForm, getAllCompany, newCompany, toCompanyForm } from './companies'

const place = {
  zipCode: '01310100',
  street: 'Avenida Paulista',
  number: '77',
  complement: 'Galpão 2',
  neighborhood: 'Bela Vista',
  city: 'São Paulo',
  state: 'SP',
  phone: '11987651234',
}

test('the service saves every field of the address form', async () => {
  const form: AddressForm = { ...place, addressType: 'Casa', recipient: 'Bruno Reis', additionalInfo: 'Portão azul' }
  await newAddress(1003, form)
  // `at(-1)` relies on the new address coming last in the list. `toMatchObject` tolerates fields
  // that the form doesn't have.
  expect((await getAllAddress(1003)).value?.at(-1)).toMatchObject(form)
})

test('the service saves every field of the company form', async () => {
  const form: CompanyForm = {
    ...place,
    cnpj: '12ABC34501DE35',
    corporateName: 'Vale Forte Letras',
    contributorType: 'CONTRIBUINTE',
    stateRegistration: '110042490114',
    suframaRegistration: '100206023',
    invoiceEmail: 'nf@valeforte.sandbox',
  }
  await newCompany(1002, form)
  const companies = (await getAllCompany(1002)).value ?? []
  // The company is looked up by `cnpj`, so its position in the list doesn't matter.
  expect(toCompanyForm(companies.find(({ cnpj }) => cnpj === form.cnpj)!)).toMatchObject(form)
})

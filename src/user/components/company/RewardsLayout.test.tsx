import { cleanup, render, screen } from '@testing-library/preact'
import { afterEach, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { RewardsLayout } from './RewardsLayout'

afterEach(cleanup)

async function shown(customer: number, companyCode?: number) {
  scope.userController = new UserController()
  await scope.userController.signIn(customer)
  render(
    <RewardsLayout page="MyValleysPage" title="Meus Vales" subject="seus vales" companyCode={companyCode}>
      {code => <p>Vales de {code ?? 'ninguém'}</p>}
    </RewardsLayout>,
  )
}

test.each([
  ['a person', 1001, undefined, 'Vales de 1001'],
  ['a person on the page of a company', 1001, 2001, 'Vales de 1001'],
  ['a buyer of several companies', 1002, undefined, 'Escolha uma das empresas para consultar os vales!'],
  ['one of them', 1002, 2002, 'Vales de 2002'],
  ['a company of somebody else', 1002, 2004, 'Escolha uma das empresas para consultar os vales!'],
])('%s', async (_, customer, companyCode, text) => {
  await shown(customer, companyCode)
  await screen.findByText(text)
})

test('companies that could not be had are asked for again; a buyer may have none', async () => {
  findCustomer(1002)!.companies = []
  sandbox.drop('/filiais')
  await shown(1002)
  const retry = await screen.findByRole('button', { name: 'RECARREGAR' })
  sandbox.heal()
  retry.click()
  await screen.findByText('Vales de ninguém')
})

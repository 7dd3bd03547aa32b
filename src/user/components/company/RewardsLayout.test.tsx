/*
 * Signs in customers of the sandbox, renders `RewardsLayout` and checks whether rewards or the
 * choice of a company appear. The rendered child prints the code it is given, so the visible text
 * tells which branch the layout took.
 */
import { cleanup, render, screen } from '@testing-library/preact'
import { afterEach, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { RewardsLayout } from './RewardsLayout'

afterEach(cleanup)

/**
 * Waits for the sign-in before rendering, so that the layout starts with a customer and not with a
 * guest.
 */
async function openVouchers(customer: number, companyCode?: number) {
  scope.userController = new UserController()
  await scope.userController.signIn(customer)
  render(
    <RewardsLayout page="MyValleysPage" title="Meus Vales" subject="seus vales" companyCode={companyCode}>
      {code => <p>Vales de {code ?? 'ninguém'}</p>}
    </RewardsLayout>,
  )
}

// The last two rows differ only in the code: 2002 belongs to customer 1002 and is shown, while
// 2004 isn't among their companies, so the lookup finds nothing and the choice appears again.
test.each([
  ['a person sees their own vouchers', 1001, undefined, 'Vales de 1001'],
  ['a person who opens the page for a company sees their own vouchers', 1001, 2001, 'Vales de 1001'],
  ['a buyer with several companies chooses one', 1002, undefined, 'Escolha uma das empresas para consultar os vales!'],
  ['a buyer sees the vouchers of the chosen company', 1002, 2002, 'Vales de 2002'],
  ['a buyer can’t see those of somebody else’s company', 1002, 2004, 'Escolha uma das empresas para consultar os vales!'],
])('%s', async (_, customer, companyCode, text) => {
  await openVouchers(customer, companyCode)
  await screen.findByText(text)
})

// An empty list alone doesn't prove that the customer has no company, so the layout waits for a
// successful request. Only then does it render with an undefined code, which the child prints as
// "ninguém".
test('if the companies fail to load, the buyer can try again, and then may have none', async () => {
  findCustomer(1002)!.companies = []
  sandbox.drop('/filiais')
  await openVouchers(1002)
  const retry = await screen.findByRole('button', { name: 'RECARREGAR' })
  sandbox.heal()
  retry.click()
  await screen.findByText('Vales de ninguém')
})

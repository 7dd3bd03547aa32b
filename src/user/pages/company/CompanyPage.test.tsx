/*
 * Tests the switch that deactivates and activates a company, against the sandbox's data for
 * customer 1002. Each test starts with this buyer's companies active, a new signed-in controller
 * and a rendered page. Afterwards the saved companies are put back.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import * as dialogs from '#/routes/dialogs'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { CompanyPage } from './CompanyPage'

vi.mock('#/routes/Menu', () => ({ Menu: () => null }))

const buyer = findCustomer(1002)!
const savedCompanies = structuredClone(buyer.companies)

beforeEach(async () => {
  for (const company of buyer.companies) company.bitInativoPj = false
  scope.userController = new UserController()
  // The sign-in has to finish before the render, because `tapSwitch` looks for the switches at
  // once, without waiting for them.
  await scope.userController.signIn(1002)
  render(<CompanyPage />)
})

afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
  buyer.companies = structuredClone(savedCompanies)
})

/**
 * Taps the first company's switch and waits until the page and the sandbox's record agree. The
 * record holds the reverse: an active company has `bitInativoPj` false.
 */
async function tapSwitch(expected: { isActive: boolean }) {
  const [firstSwitch] = screen.getAllByRole('switch')
  fireEvent.click(firstSwitch!)
  await vi.waitFor(() => {
    expect(firstSwitch!.getAttribute('aria-checked')).toBe(String(expected.isActive))
    expect(buyer.companies[0]!.bitInativoPj).toBe(!expected.isActive)
  })
}

/**
 * The list is copied when this runs, before the first tap, so later changes to the buyer don't
 * reach the copy.
 */
const returnOutdatedList = () =>
  sandbox.answer('/1002/filiais', 200, { results: { response: true, value: structuredClone(buyer.companies) } })

test.each([
  ['up to date', () => {}],
  ['outdated', returnOutdatedList],
])(
  'a company is deactivated after a confirmation, and activated without one, if the service’s list is %s',
  async (_, prepare) => {
    prepare()
    const confirm = vi.spyOn(dialogs, 'openDialog').mockResolvedValueOnce(false as never)
    await tapSwitch({ isActive: true })
    confirm.mockResolvedValueOnce(true as never)
    await tapSwitch({ isActive: false })
    await tapSwitch({ isActive: true })
    // The two calls are the refused and the accepted deactivation; the activation adds none.
    expect(confirm).toHaveBeenCalledTimes(2)
  },
)

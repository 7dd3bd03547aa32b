/*
 * Checks how cart notices are joined, with faked timers so that a snackbar's seconds pass at once.
 * Each test starts with Ana signed in and her order's notice on screen, and `snackbarMessage`
 * shows what a further notice makes of it.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { showInfo, snackbarMessage } from '#/core/OurSnackbar'
import { signInAna, signOut } from '../fixtures'
import { showCartNotice, showDiscountRemoved } from './cartNotices'

const discountText = 'O desconto foi retirado. Aplique-o de novo no pagamento.'
const action = { label: 'Ver pedido', run: vi.fn() }
const showOrderReceived = () => showCartNotice('Pedido 77 recebido', { isError: false, seconds: 10, action })

beforeEach(() => {
  vi.useFakeTimers()
  signInAna()
  showOrderReceived()
  return () => {
    // Lets the last snackbar run out, because `snackbarMessage` outlives a test and would be
    // repeated in the next one.
    vi.runAllTimers()
    vi.useRealTimers()
  }
})

test('a notice that comes right after another is added to it: the button stays, and both are visible long enough', () => {
  expect(snackbarMessage.value).toMatchObject({ isError: false, action })
  showDiscountRemoved()
  showDiscountRemoved()
  expect(snackbarMessage.value).toMatchObject({ text: `Pedido 77 recebido\n${discountText}`, isError: true, action })
  // The joined notice stays for max(4, 10) = 10 seconds: it is still there after 9999 ms and gone
  // 1 ms later.
  vi.advanceTimersByTime(9999)
  expect(snackbarMessage.value).toBeDefined()
  vi.advanceTimersByTime(1)
  expect(snackbarMessage.value).toBeUndefined()
})

test.each([
  ['it has disappeared', () => vi.advanceTimersByTime(10_000)],
  ['a notice about something else has replaced it', () => showInfo('Endereço salvo')],
  ['its customer has signed out', signOut],
])('an earlier notice isn’t repeated if %s', (_, change) => {
  change()
  showDiscountRemoved()
  expect(snackbarMessage.value).toMatchObject({ text: discountText, seconds: 4, action: undefined })
})

test('an earlier notice is repeated if the app, after its start, finds out only now who is signed in', () => {
  // Nobody is signed in when the notice appears, so `lastCustomer` is undefined and the later
  // sign-in doesn't count as a change of customer.
  signOut()
  showOrderReceived()
  signInAna()
  showDiscountRemoved()
  expect(snackbarMessage.value?.text).toBe(`Pedido 77 recebido\n${discountText}`)
})

/*
 * Signs in once and measures, in the same tab, how fast three pages of the account show their
 * content.
 */
import { signInAndOpenAccount } from './purchase'
import { type Measurement, measureTap, waitForPreloading } from './tools'

export const account: Measurement = async open => {
  const page = await signInAndOpenAccount(open)
  await waitForPreloading(page)
  const times: Record<string, number> = {}
  for (const [entry, content] of [
    ['Meus Dados', '[data-page=MyDataPage] section'],
    ['Notificações', '[data-page=NotificationsPage] article'],
    ['Minha Privacidade', '[data-page=PrivacyPage] [role=switch]'],
  ] as const) {
    times[`from a tap on "${entry}" to its content`] = await measureTap(page, page.getByRole('button', { name: entry }), content)
    // The next button is on the account page, so each round has to end there.
    await page.goBack()
  }
  return times
}

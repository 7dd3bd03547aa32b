import { openAccount } from './purchase'
import { type Measurement, measureTap } from './tools'

export const account: Measurement = async open => {
  const hub = await openAccount(open)
  // what is likely to be opened next comes while nothing else is to be done
  await hub.waitForTimeout(2000)
  const times: Record<string, number> = {}
  for (const [entry, content] of [
    ['Meus Dados', '[data-page=MyDataPage] section'],
    ['Notificações', '[data-page=NotificationsPage] article'],
    ['Minha Privacidade', '[data-page=PrivacyPage] [role=switch]'],
  ] as const) {
    times[`tap on "${entry}" to its content`] = await measureTap(hub, hub.getByRole('button', { name: entry }), content)
    await hub.goBack()
  }
  return times
}

import { signIn } from '../../journeys/shop'
import { fromTapTo, type Measurement } from './tools'

export const account: Measurement = async open => {
  const hub = await open('/minha-conta')
  await hub.getByRole('button', { name: 'Entrar ou criar conta' }).tap()
  await signIn(hub, 'ana@torvale.sandbox')
  await hub.getByText('Olá, ANA!').waitFor()
  // what is likely to be opened next comes while nothing else is to be done
  await hub.waitForTimeout(2000)
  const entry = hub.getByRole('button', { name: 'Meus Dados' })
  return { 'tap on "Meus Dados" to its cards': await fromTapTo(hub, entry, '[data-page=MyDataPage] section') }
}

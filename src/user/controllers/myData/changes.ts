import { scope } from '#/appConfig/scope'
import { shopClock } from '#/core/functions/dates'
import { PhoneModel } from '#/core/models/PhoneModel'
import type { UserModel } from '#/core/models/UserModel'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { strikeOffAllDevices } from '#/user/controllers/devices'
import { passwordChange } from '#/user/controllers/passwordChange'
import { withoutAccents } from '#/user/controllers/personalData'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { settled } from '#/user/repository/outcome'

// What customers change about themselves. Each gives whether it was done, and the words for the customer.

const unheard = () => undefined

/** The service replaces the whole record: what nobody typed goes back as it is by now. */
export async function changeData({ idClient }: UserModel, typed: { name?: string; phone?: string; document?: string }) {
  const failure = 'Falha ao altualizar dados do cliente'
  const user = await ClientRepository.getCustomer(idClient).catch(unheard)
  if (!user) return { isDone: false, message: failure }
  const { isPerson, typePerson, newName } = user
  const { name: typedName = newName } = typed
  const name = typedName === newName ? newName : withoutAccents(typedName)
  const phone = typed.phone === undefined ? { ddd: user.ddd, telefone: user.phone } : PhoneModel.fromText(typed.phone)
  const document = isPerson ? (typed.document ?? user.document).replace(/\D/g, '') : ''
  const change = () =>
    ClientRepository.changeUser({
      codCliente: idClient,
      nomeRazaoSocial: isPerson ? name : undefined,
      nomeComprador: isPerson ? undefined : name,
      documento: document || undefined,
      tipoPessoa: typePerson,
      phone,
    })
  const sent = { newName: name, ddd: phone.ddd, phone: phone.telefone, ...(document && { document }) }
  return changed(idClient, change, sent, failure)
}

/** Nothing when another account has the address. */
export async function changeEmail({ idClient }: UserModel, typed: string) {
  const email = typed.trim()
  const accounts = await ClientRepository.findUserByEmail(email).catch(unheard)
  if (accounts?.some(({ code }) => code !== idClient)) return
  return changed(idClient, () => ClientRepository.changeEmail(idClient, email), { email }, 'Falha ao alterar email de acesso')
}

async function changed(
  code: number,
  ask: () => ReturnType<typeof ClientRepository.changeUser>,
  sent: Partial<UserModel>,
  failure: string,
) {
  const holds = () => ClientRepository.isOnRecord(code, sent)
  const outcome = await settled({ ask, holds, done: 'Dados alterados com sucesso', failure })
  if (outcome.isDone) await scope.userController.updateUser(code)
  return outcome
}

/**
 * Gives what changes the password. Whoever knew the old one is signed out everywhere, and the customer finds a message
 * about it.
 */
export function ownPasswordChange({ idClient }: UserModel) {
  const change = passwordChange(idClient)
  return async (current: string, password: string) => {
    const outcome = await change(current.trim(), password.trim())
    if (outcome.isDone) {
      void signOutEverywhere(idClient)
      void ClientRepository.saveNotification(idClient, alertText(), 'Alerta de segurança').catch(unheard)
    }
    return outcome
  }
}

/** Gives whether the service ended all sign-ins; asks it a second time, as others may still be in. */
export async function signOutEverywhere(code: number) {
  const end = () => strikeOffAllDevices(code).catch(() => false)
  return (await end()) || end()
}

function alertText() {
  const { day, month, year, hour, minute } = shopClock()
  const time = `${day}/${month}/${year} ${hour}:${minute}`
  return `Sua senha foi alterada por ${DeviceInfo.title} - ${DeviceInfo.model}, em ${time}`
}

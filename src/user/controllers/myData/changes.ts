import { scope } from '#/appConfig/scope'
import { PhoneModel } from '#/core/models/PhoneModel'
import type { UserModel } from '#/core/models/UserModel'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { withoutAccents } from '#/user/controllers/personalData'
import * as ClientRepository from '#/user/repository/ClientRepository'

// What customers change about themselves. Each gives whether it was done, and the words for the customer.

const unheard = () => undefined

export async function changeData(user: UserModel, typed: { name: string; phone: string; document: string }) {
  const { idClient, typePerson } = user
  const isPerson = typePerson === 'F'
  // a name that stands as it was is sent as it was
  const name = typed.name === user.newName ? typed.name : withoutAccents(typed.name)
  const phone = PhoneModel.fromText(typed.phone)
  const answer = await ClientRepository.changeUser({
    codCliente: idClient,
    nomeRazaoSocial: isPerson ? name : undefined,
    nomeComprador: isPerson ? undefined : name,
    documento: (isPerson && typed.document.replace(/\D/g, '')) || undefined,
    tipoPessoa: typePerson,
    phone,
  }).catch(unheard)
  return settled(idClient, answer, 'Falha ao altualizar dados do cliente', now => {
    return now.newName === name && now.ddd === phone.ddd && now.phone === phone.telefone
  })
}

/** Nothing when another account has the address. */
export async function changeEmail({ idClient }: UserModel, typed: string) {
  const email = typed.trim()
  const accounts = await ClientRepository.findUserByEmail(email).catch(unheard)
  if (accounts?.some(({ code }) => code !== idClient)) return
  const answer = await ClientRepository.changeEmail(idClient, email).catch(unheard)
  return settled(idClient, answer, 'Falha ao alterar email de acesso', now => now.email === email)
}

/** Without a word of the service, the customer's record tells whether the change was made. */
async function settled(
  code: number,
  answer: { response: boolean; message: string } | undefined,
  failure: string,
  isMade: (now: UserModel) => boolean,
) {
  if (answer && !answer.response) return { isDone: false, message: answer.message || failure }
  await scope.userController.updateUser(code)
  const { user } = scope.userController
  const isDone = !!answer || (user?.idClient === code && isMade(user))
  return { isDone, message: isDone ? answer?.message || 'Dados alterados com sucesso' : failure }
}

/** Whoever knew the old password is signed out everywhere, and the customer finds a message about it. */
export async function changePassword({ idClient }: UserModel, current: string, password: string) {
  const message = await ClientRepository.changePassword(idClient, current.trim(), password.trim()).catch(
    () => 'Falha ao alterar senha',
  )
  const isDone = ClientRepository.isPasswordChanged(message)
  if (isDone) {
    void signOutEverywhere(idClient)
    void ClientRepository.saveNotification(idClient, alertText(new Date()), 'Alerta de segurança').catch(unheard)
  }
  return { isDone, message }
}

/** Gives whether the service ended all sign-ins; asks it a second time, as others may still be in. */
export async function signOutEverywhere(code: number) {
  const end = () => ClientRepository.deleteAllDevicesLogin(code).catch(() => false)
  return (await end()) || end()
}

function alertText(now: Date) {
  const day = `${now.getDate()}/${now.getMonth() + 1}/${now.getFullYear()}`
  const time = `${now.getHours()}:${now.getMinutes()}`
  return `Sua senha foi alterada por ${DeviceInfo.title} - ${DeviceInfo.model}, em ${day} ${time}`
}

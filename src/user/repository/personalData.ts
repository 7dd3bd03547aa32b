import type { UserModel } from '#/core/models/UserModel'
import { put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { getCustomer } from './customer'
import { readOutcome, saveTouchedFields, sendAndVerify } from './outcome'

const successText = 'Dados alterados com sucesso'

type OwnData = Pick<UserModel, 'newName' | 'ddd' | 'phone' | 'document'>

export const changeUser = (codCliente: number, touched: Partial<OwnData>) =>
  saveTouchedFields({
    queue: `own data ${codCliente}`,
    read: () => getCustomer(codCliente),
    touched,
    write: async ({ isPerson, typePerson, newName: name, document, ddd, phone }) => {
      // The service expects all of these keys, so the unused ones are null: a company sends only the name of its buyer.
      const nameAndCpf = isPerson
        ? { nomeRazaoSocial: name, nomeComprador: null, documento: document.replace(/\D/g, '') || null }
        : { nomeRazaoSocial: null, nomeComprador: name, documento: null }
      const body = { codCliente, ...nameAndCpf, tipoPessoa: typePerson, ddd, telefone: phone }
      return readOutcome(await put(Environment.urlClient, '/cliente/v2', body))
    },
    successText,
    failureText: 'Falha ao altualizar dados do cliente', // the store's own spelling
  })

export const changeEmail = (codCliente: number, email: string) =>
  sendAndVerify({
    queue: `e-mail ${codCliente}`,
    send: async () => readOutcome(await put(Environment.urlClient, '/cliente/email/v2', { codCliente, email })),
    isApplied: async () => (await getCustomer(codCliente))?.email === email,
    successText,
    failureText: 'Falha ao alterar email de acesso',
  })

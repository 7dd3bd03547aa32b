import type { UserModel } from '#/core/models/UserModel'
import { put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { getCustomer } from './customer'
import { readOutcome, sendAndVerify, updateWholeRecord } from './outcome'

const successTexts = { successText: 'Dados alterados com sucesso' }

type OwnData = Pick<UserModel, 'newName' | 'ddd' | 'phone' | 'document'>

/** The service wants every key, and null for what the customer doesn't have. */
export const changeUser = (codCliente: number, touched: Partial<OwnData>) =>
  updateWholeRecord({
    queue: `own data ${codCliente}`,
    read: () => getCustomer(codCliente),
    touched,
    write: async ({ isPerson, typePerson: tipoPessoa, newName, document, ddd, phone: telefone }) => {
      const [nomeRazaoSocial, nomeComprador] = isPerson ? [newName, null] : [null, newName]
      const documento = (isPerson && document.replace(/\D/g, '')) || null
      const body = { codCliente, nomeRazaoSocial, nomeComprador, documento, tipoPessoa, ddd, telefone }
      return readOutcome(await put(Environment.urlClient, '/cliente/v2', body))
    },
    ...successTexts,
    failureText: 'Falha ao altualizar dados do cliente',
  })

export const changeEmail = (codCliente: number, email: string) =>
  sendAndVerify({
    queue: `e-mail ${codCliente}`,
    send: async () => readOutcome(await put(Environment.urlClient, '/cliente/email/v2', { codCliente, email })),
    isApplied: async () => (await getCustomer(codCliente))?.email === email,
    ...successTexts,
    failureText: 'Falha ao alterar email de acesso',
  })

import type { UserModel } from '#/core/models/UserModel'
import { put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { getCustomer } from './customer'
import { amended, outcomeOf, settled } from './outcome'

const words = { done: 'Dados alterados com sucesso' }

type OwnData = Pick<UserModel, 'newName' | 'ddd' | 'phone' | 'document'>

/** The service wants every key, and null for what the customer doesn't have. */
export const changeUser = (codCliente: number, touched: Partial<OwnData>) =>
  amended({
    of: `own data ${codCliente}`,
    read: () => getCustomer(codCliente),
    touched,
    write: async ({ isPerson, typePerson: tipoPessoa, newName, document, ddd, phone: telefone }) => {
      const [nomeRazaoSocial, nomeComprador] = isPerson ? [newName, null] : [null, newName]
      const documento = (isPerson && document.replace(/\D/g, '')) || null
      const body = { codCliente, nomeRazaoSocial, nomeComprador, documento, tipoPessoa, ddd, telefone }
      return outcomeOf(await put(Environment.urlClient, '/cliente/v2', body))
    },
    ...words,
    failure: 'Falha ao altualizar dados do cliente',
  })

export const changeEmail = (codCliente: number, email: string) =>
  settled({
    of: `e-mail ${codCliente}`,
    ask: async () => outcomeOf(await put(Environment.urlClient, '/cliente/email/v2', { codCliente, email })),
    holds: async () => (await getCustomer(codCliente))?.email === email,
    ...words,
    failure: 'Falha ao alterar email de acesso',
  })

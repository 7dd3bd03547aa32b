import { PhoneModel } from '#/core/models/PhoneModel'
import type { UserModel } from '#/core/models/UserModel'
import { createOnce } from '#/user/controllers/createOnce'
import { stripAccents } from '#/user/controllers/fieldValidators'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { type Outcome, toOutcome } from '#/user/repository/outcome'

/** What a new customer types. */
interface AccountForm {
  typePerson: 'F' | 'J'
  /** A company's; a natural person has only the next one. */
  corporateName: string
  name: string
  document: string
  email: string
  phone: string
  password: string
}

type Account = ReturnType<typeof toAccount>

/** An account that one of the tries has opened, and the password of that try. */
interface CreatedAccount {
  record: UserModel
  password: string
}

/** Gives what opens an account, however often the customer tries and corrects it. `code` is that of the account, if there is one. */
export function prepareAccountCreation() {
  let created: number | null = null
  const save = createOnce<CreatedAccount, Account>({
    queue: 'new account',
    isSecret: true,
    find: findCreatedAccount,
    isSame: ({ record, password }, account) => password === account.password && !getAccountChanges(record, account).length,
    create: async ({ typePerson, corporateName, name, document, email, ddd, phone, password }) => {
      const isCompany = typePerson === 'J'
      const outcome = await ClientRepository.createAccount({
        tipoPessoa: typePerson,
        nomeRazaoSocial: isCompany ? corporateName : name,
        nomeComprador: isCompany ? name : undefined,
        documento: document,
        email,
        phone: { ddd, telefone: phone },
        senha: password,
      })
      created = outcome?.response ? outcome.value.integer('codCliente', null) : null
      // one without its code is looked up
      return outcome?.response && !created ? undefined : outcome
    },
    change: async ({ record, password }, account) => {
      const { idClient } = record
      // the password last: it proves whose the account is
      const changes = [
        ...getAccountChanges(record, account),
        () => ClientRepository.changePassword(idClient, password, account.password),
      ]
      let outcome: Outcome | undefined
      for (const change of changes) {
        outcome = await change()
        if (!outcome?.response) break
      }
      return outcome
    },
  })
  return async (typed: AccountForm) => {
    const { existing, ...outcome } = await save(toAccount(typed))
    return { ...outcome, code: existing?.record.idClient ?? created }
  }
}

function toAccount({ typePerson, corporateName, name, document, email, phone, password }: AccountForm) {
  const { ddd, telefone } = PhoneModel.fromText(phone)
  return {
    typePerson,
    corporateName: stripAccents(corporateName),
    name: stripAccents(name),
    document: document.replace(/[^a-z\d]/gi, '').toUpperCase(),
    email: email.trim(),
    ddd,
    phone: telefone,
    password: password.trim(),
  }
}

/** By its document, and only where the password of one of the tries opens it: else it is one from before. */
async function findCreatedAccount(tries: Account[]): Promise<CreatedAccount | null | undefined> {
  const { document, typePerson } = tries.at(-1)!
  const accounts = await ClientRepository.findUserByDocument(document)
  const account = accounts?.find(each => each.typePerson === typePerson)
  if (!account) return accounts && null
  for (const password of new Set(tries.map(each => each.password))) {
    const outcome = await ClientRepository.signIn(account.code, password)
    if (!outcome) return
    const record = outcome.response && (await ClientRepository.getCustomer(account.code))
    if (record) return { record, password }
  }
  return null
}

/** What makes the account another one, but for its password. */
function getAccountChanges({ idClient, newName, ddd, phone, email }: UserModel, account: Account) {
  const changes: (() => Promise<Outcome | undefined>)[] = []
  if (newName !== account.name || ddd !== account.ddd || phone !== account.phone) {
    const touched = { newName: account.name, ddd: account.ddd, phone: account.phone }
    changes.push(async () => toOutcome(await ClientRepository.changeUser(idClient, touched)))
  }
  if (email !== account.email) changes.push(async () => toOutcome(await ClientRepository.changeEmail(idClient, account.email)))
  return changes
}

import { PhoneModel } from '#/core/models/PhoneModel'
import type { UserModel } from '#/core/models/UserModel'
import { createOnce } from '#/user/controllers/createOnce'
import { stripAccents } from '#/user/controllers/fieldValidators'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { type Outcome, toOutcome } from '#/user/repository/outcome'

/** What a new customer has typed. */
interface AccountForm {
  typePerson: 'F' | 'J'
  /** Only for a company. For it, `name` is the name of its buyer. */
  corporateName: string
  name: string
  document: string
  email: string
  phone: string
  password: string
}

type Account = ReturnType<typeof toAccount>

/** An account that one of the tries has created, and the password of that try. */
interface CreatedAccount {
  record: UserModel
  password: string
}

/**
 * Returns a function that creates an account, however often the customer tries and corrects the form. Its result contains the
 * `code` of the account if there is one.
 */
export function prepareAccountCreation() {
  let createdCode: number | null = null
  const save = createOnce<CreatedAccount, Account>({
    queue: 'new account',
    isSecret: true,
    findExisting: findCreatedAccount,
    isSame: ({ record, password }, account) => password === account.password && !getAccountChangeRequests(record, account).length,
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
      const isCreated = !!outcome?.response
      createdCode = isCreated ? outcome.value.integer('codCliente', null) : null
      // if the code is missing, count this as a lost answer, so that the account is looked up
      return isCreated && !createdCode ? undefined : outcome
    },
    change: async ({ record, password }, account) => {
      const { idClient } = record
      // the password last: if another change fails, the next try can still find the account by its old password
      const changes = [
        ...getAccountChangeRequests(record, account),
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
  return async (form: AccountForm) => {
    const { existing, ...outcome } = await save(toAccount(form))
    return { ...outcome, code: existing?.record.idClient ?? createdCode }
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

/**
 * Looks for an account with the document of the new one. It only counts if the password of one of the tries opens it: otherwise
 * it is an older account. Returns `null` if there is none, and `undefined` if the service gives no clear answer.
 */
async function findCreatedAccount(tries: Account[]): Promise<CreatedAccount | null | undefined> {
  const { document, typePerson } = tries.at(-1)!
  const accounts = await ClientRepository.findUserByDocument(document)
  if (!accounts) return
  const account = accounts.find(other => other.typePerson === typePerson)
  if (!account) return null
  const passwords = new Set(tries.map(({ password }) => password))
  for (const password of passwords) {
    const outcome = await ClientRepository.signIn(account.code, password)
    if (!outcome) return
    const record = outcome.response && (await ClientRepository.getCustomer(account.code))
    if (record) return { record, password }
  }
  return null
}

/** Returns the requests that bring the saved account up to date with the form, except for the password. */
function getAccountChangeRequests({ idClient, newName, ddd, phone, email }: UserModel, account: Account) {
  const changes: (() => Promise<Outcome | undefined>)[] = []
  const hasNewContactData = newName !== account.name || ddd !== account.ddd || phone !== account.phone
  if (hasNewContactData) {
    const touched = { newName: account.name, ddd: account.ddd, phone: account.phone }
    changes.push(async () => toOutcome(await ClientRepository.changeUser(idClient, touched)))
  }
  if (email !== account.email) changes.push(async () => toOutcome(await ClientRepository.changeEmail(idClient, account.email)))
  return changes
}

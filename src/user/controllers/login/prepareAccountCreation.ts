import { PhoneModel } from '#/core/models/PhoneModel'
import type { UserModel } from '#/core/models/UserModel'
import { createOnce, nothingFound, unclearAnswer } from '#/user/controllers/createOnce'
import { stripAccents, toPlainDocument } from '#/user/controllers/fieldValidators'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { type Outcome, toOutcome } from '#/user/repository/outcome'

interface AccountForm {
  typePerson: 'F' | 'J'
  /** Only for a company. `name` is then the person who buys for the company. */
  corporateName: string
  name: string
  document: string
  email: string
  phone: string
  password: string
}

type Account = ReturnType<typeof toAccount>

/** The account that an earlier try to register has created although its answer got lost, and the password of that try. */
interface CreatedAccount {
  record: UserModel
  password: string
}

/**
 * Returns a function that creates only one account, even if the customer corrects the form and sends it again. Its result
 * contains the account's `code`, or null if no account was created or if that is unclear.
 */
export function prepareAccountCreation() {
  /** The code of the account that this form has created. Null until the app knows it. */
  let createdCode: number | null = null
  const save = createOnce<CreatedAccount, Account>({
    queue: 'new account',
    isSecret: true,
    findExisting: async tries => {
      const account = await findCreatedAccount(tries, createdCode)
      // Keep the code: if a later try changes the name but not the e-mail, the account no longer matches what any try has sent.
      if (account) createdCode = account.record.idClient
      return account
    },
    isSame: ({ record, password }, account) => {
      const isRecordOutdated = buildAccountChangeRequests(record, account).length > 0
      return password === account.password && !isRecordOutdated
    },
    create: async account => {
      const outcome = await sendNewAccount(account)
      const isCreated = !!outcome?.isAccepted
      createdCode = isCreated ? outcome.value.integer('codCliente', null) : null
      // if the code is missing, count this as a lost answer, so that the account is looked up
      const isCodeMissing = isCreated && !createdCode
      return isCodeMissing ? undefined : outcome
    },
    change: updateCreatedAccount,
  })
  return async (form: AccountForm) => {
    const { existing, ...outcome } = await save(toAccount(form))
    return { ...outcome, code: existing?.record.idClient ?? createdCode }
  }
}

function sendNewAccount({ typePerson, corporateName, name, document, email, ddd, phone, password }: Account) {
  const isCompany = typePerson === 'J'
  return ClientRepository.createAccount({
    tipoPessoa: typePerson,
    nomeRazaoSocial: isCompany ? corporateName : name,
    nomeComprador: isCompany ? name : undefined,
    documento: document,
    email,
    phone: { ddd, telefone: phone },
    senha: password,
  })
}

/** Changes an account that an earlier try has created, so that it matches the form. Stops at the first failure. */
async function updateCreatedAccount({ record, password }: CreatedAccount, account: Account) {
  for (const sendChange of buildAccountChangeRequests(record, account)) {
    const outcome = await sendChange()
    if (!outcome?.isAccepted) return outcome
  }
  // Change the password last: if another change fails, the customer's next try finds this account by its old password.
  return ClientRepository.changePassword(record.idClient, password, account.password)
}

function toAccount({ typePerson, corporateName, name, document, email, phone, password }: AccountForm) {
  const { ddd, telefone } = PhoneModel.fromText(phone)
  return {
    typePerson,
    corporateName: stripAccents(corporateName),
    name: stripAccents(name),
    document: toPlainDocument(document),
    email: email.trim(),
    ddd,
    phone: telefone,
    password: password.trim(),
  }
}

/**
 * One of the `tries` may have created the account although its answer got lost. Looks for an account with the CPF or CNPJ from
 * the form, and returns it if one of the tries has created it. `createdCode` is the account's code, if the app already knows it.
 */
async function findCreatedAccount(tries: Account[], createdCode: number | null) {
  const { document, typePerson } = tries.at(-1)!
  const accounts = await ClientRepository.findUserByDocument(document)
  if (!accounts) return unclearAnswer
  const account = accounts.find(other => other.typePerson === typePerson)
  if (!account) return nothingFound
  // if none of these passwords opens the account, none of the tries has created it: the account is older
  const passwords = new Set(tries.map(({ password }) => password))
  const opened = await findAccountOpenedBy(passwords, account.code)
  if (!opened) return opened
  // The password alone isn't enough: the customer may have typed the CPF of a relative who uses the same password.
  const isCreatedByTry = account.code === createdCode || tries.some(sent => hasSentEmailAndFirstName(opened.record, sent))
  return isCreatedByTry ? opened : nothingFound
}

/** Compares only the first name, because the service may have shortened the others. */
function hasSentEmailAndFirstName({ email, firstName }: UserModel, sent: Account) {
  const [sentFirstName = ''] = sent.name.split(/\s/)
  // the service may not have the name of a company's buyer, so the e-mail then decides alone
  const isSameName = !firstName || firstName.toLowerCase() === sentFirstName.toLowerCase()
  return isSameName && isSameEmail(email, sent.email)
}

const isSameEmail = (one: string, other: string) => one.toLowerCase() === other.toLowerCase()

/** Finds out which of the passwords opens the account. Returns this password and the account's record. */
async function findAccountOpenedBy(passwords: Set<string>, code: number) {
  for (const password of passwords) {
    const outcome = await ClientRepository.signIn(code, password)
    if (!outcome) return unclearAnswer
    const isWrong = !outcome.isAccepted
    if (isWrong) continue
    // this throws if the service doesn't answer, and returns nothing only if the account is gone
    const record = await ClientRepository.getCustomer(code)
    if (record) return { record, password }
  }
  return nothingFound
}

/**
 * Returns the requests that change an account from an earlier try to what the customer has typed since, except for the password.
 * A company keeps its `corporateName`, because `changeUser` can't change it.
 */
function buildAccountChangeRequests(saved: UserModel, { name, ddd, phone, email }: Account) {
  const requests: (() => Promise<Outcome | undefined>)[] = []
  const hasNewContactData = saved.newName !== name || saved.ddd !== ddd || saved.phone !== phone
  if (hasNewContactData) {
    requests.push(async () => toOutcome(await ClientRepository.changeUser(saved.idClient, { newName: name, ddd, phone })))
  }
  // the service may write the address in capitals, and may refuse to change it to the same one
  const hasNewEmail = !isSameEmail(saved.email, email)
  if (hasNewEmail) requests.push(async () => toOutcome(await ClientRepository.changeEmail(saved.idClient, email)))
  return requests
}

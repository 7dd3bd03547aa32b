/*
 * Holds the accounts in memory and defines the shape of everything stored with them. The list
 * starts with the result of `createCustomers` and grows through `addCustomer`. The find functions
 * return the stored objects themselves, so other modules change an account simply by writing to
 * what they found.
 */
import { createCustomers, noConsent } from './people'

/** Everything that the services know about a customer. The records have the same keys as the services' responses. */
export interface Customer {
  record: CustomerRecord
  password: string
  /**
   * Removed addresses stay in this list, so readers have to check `isActive`.
   */
  addresses: Address[]
  /** Each company has its own customer code. */
  companies: Company[]
  /**
   * Cards saved under a company's code aren't here but in a separate map of the card routes.
   */
  cards: Card[]
  notifications: Notification[]
  privacy: Privacy
}

export interface CustomerRecord {
  codCliente: number
  /** "F" for a person, "J" for a company. */
  tipoPessoa: 'F' | 'J'
  nomeRazaoSocial: string
  nomeComprador?: string
  email: string
  cpfCnpj: string
  ddd: string
  telefone: string
  dddCelular?: string
  celular?: string
  foto?: string
  bitSenhaFraca?: boolean
  bitFraudador?: boolean
  /**
   * Set when the customer first joins the affiliates and kept after they leave; `parceiroAtivo`
   * tells whether they take part now.
   */
  codParceiroAfiliado?: string
  parceiroAtivo?: boolean
  idContatoOracle?: number | null
  profissao?: { id: number; profissao: string }
  rgIe?: string
  produtorRural?: boolean
  notaFiscal?: {
    nome: string
    cpf: string
    ddd: string
    telefone: string
    produtorRural: boolean
    inscricaoEstadual: string
  }
}

export interface Address {
  id: number
  codCliente: number
  tipoEndereco: string
  cep: string
  logradouro: string
  numero: string
  bairro: string
  cidade: string
  estado: string
  complemento: string
  informacoesAdicionais: string
  ddd: string
  telefone: string
  responsavel: string
  bitPrincipal: boolean
  /** False after the customer has removed the address. */
  isActive: boolean
}

export interface Company {
  codCliente: number
  nomeRazaoSocial: string
  cpfCnpj: string
  rgIe: string
  tipoContribuinte: 'CONTRIBUINTE' | 'NAO_CONTRIBUINTE' | 'NAO_CONTRIBUINTE_COM_IE' | 'ORGAO_PUBLICO'
  inscricaoSuframa: string
  emailNf: string
  /**
   * The opposite sense of an address's `isActive`: true means switched off.
   */
  bitInativoPj: boolean
  bitPrincipal: boolean
  enderecos: Address[]
}

export interface Card {
  id: number
  bandeiraCartao: string
  bandeiraClass: string
  slugCartao: string
  /**
   * Stored without spaces. Removal and the check for duplicates identify a card by this number,
   * not by its id.
   */
  numeroCartao: string
  mesCartao: string
  anoCartao: string
  nomeCartao: string
  documentoCartao: string
  telefoneCartao: string
}

export interface Notification {
  _id: string
  codCli: string
  title: string
  message: string
  readed: boolean
  createdAt: string
  idProduct: string
  imgProduct: string
  link?: string
}

export interface Privacy {
  sms: boolean
  email: boolean
  push: boolean
  whatsapp: boolean
  termoAceite: boolean
  termoSorteio: boolean
  termoAceiteAfiliados: boolean
}

/** Everybody who has an account. New accounts and changes last until the server stops. */
export const customers: Customer[] = createCustomers()

/**
 * Raised before use, so the first new account gets 5001.
 */
let lastCode = 5000

export const isEmail = (text: unknown) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(String(text ?? ''))

/**
 * The comparison is strict, so a code given as text finds nobody, and neither does NaN.
 */
export const findCustomer = (code: number) => customers.find(({ record }) => record.codCliente === code)

export const findByEmail = (email: string) =>
  customers.filter(({ record }) => record.email.toLowerCase() === email.trim().toLowerCase())

/**
 * The search text loses its punctuation and is put in upper case: "123.456" searches for "123456".
 * Accounts without a document are skipped, or an empty search would match them.
 */
export const findByDocument = (document: string) =>
  customers.filter(({ record }) => record.cpfCnpj && record.cpfCnpj === document.replace(/[^a-z\d]/gi, '').toUpperCase())

/** Creates an account with a new customer code. */
export function addCustomer(record: Omit<CustomerRecord, 'codCliente'>, password: string) {
  // The new code follows the spread so that nothing in `record` can override it. `noConsent` is
  // copied because each customer's privacy settings are changed in place.
  const customer: Customer = {
    record: { ...record, codCliente: ++lastCode },
    password,
    addresses: [],
    companies: [],
    cards: [],
    notifications: [],
    privacy: { ...noConsent },
  }
  customers.push(customer)
  return customer
}

/*
 * Builds the sample customers in memory, with their addresses, companies, cards, notifications and
 * consents. Small factories fill in defaults and derive values from the customer's record, so
 * `createCustomers` states only what differs. A customer is therefore created first, and the lists
 * that depend on its record are assigned afterwards. Each factory for a list entry ties it to its
 * owner by code, name, e-mail or telephone. `createNotification` also serves other modules, and
 * its counter runs on across all callers.
 */
import { products } from '../catalogue'
import type { Address, Card, Company, Customer, CustomerRecord, Notification, Privacy } from './customers'

/**
 * The password of every sample customer created without a second argument to `createCustomer`.
 */
const password = 'Oficina#2026'

/**
 * A shared starting point for consents. Spread it into a new object instead of assigning it,
 * otherwise a change to one customer's consents could reach the others.
 */
export const noConsent: Privacy = {
  sms: false,
  email: false,
  push: false,
  whatsapp: false,
  termoAceite: false,
  termoSorteio: false,
  termoAceiteAfiliados: false,
}

/** Creates the customers for trying out the shop. Each one is a special case: see README.md. */
export function createCustomers(): Customer[] {
  // The fullest private customer. The profession is already set, so `/cliente/profissao` refuses a
  // new one. Other modules rely on the code 1001.
  const ana = createCustomer({
    codCliente: 1001,
    tipoPessoa: 'F',
    nomeRazaoSocial: 'Ana Souza Lima',
    email: 'ana@torvale.sandbox',
    cpfCnpj: '52998224725',
    ddd: '11',
    telefone: '987654321',
    idContatoOracle: 40101,
    profissao: { id: 7, profissao: 'Marceneira' },
    notaFiscal: {
      nome: 'Ana Souza Lima',
      cpf: '52998224725',
      ddd: '11',
      telefone: '987654321',
      produtorRural: false,
      inscricaoEstadual: '',
    },
  })
  // Only the first address is the main one. The second leaves out `bitPrincipal` and gets false
  // from `createAddress`.
  ana.addresses = [
    createAddress(ana, {
      id: 11,
      tipoEndereco: 'Casa',
      cep: '01310100',
      logradouro: 'Avenida Paulista',
      numero: '1578',
      bairro: 'Bela Vista',
      cidade: 'São Paulo',
      estado: 'SP',
      complemento: 'Apto 72',
      informacoesAdicionais: 'Deixar com a portaria',
      bitPrincipal: true,
    }),
    createAddress(ana, {
      id: 12,
      tipoEndereco: 'Oficina',
      cep: '13010111',
      logradouro: 'Rua Barão de Jaguara',
      numero: '905',
      bairro: 'Centro',
      cidade: 'Campinas',
      estado: 'SP',
    }),
  ]
  ana.cards = [
    createCard(ana, { id: 501, numeroCartao: '4111111111111111', anoCartao: '2031' }, ['VISA', 'visa', 'Visa']),
    createCard(ana, { id: 502, numeroCartao: '5555555555554444', anoCartao: '2029' }, ['MASTERCARD', 'masterC', 'Master Card']),
  ]
  // Listed from newest to oldest, by the days in the second argument. The first entry links to the
  // first product, so the catalogue must not be empty when this runs.
  ana.notifications = [
    createNotification(ana, 0, {
      title: 'Oferta na sua lista',
      message: 'Um produto que você viu está com desconto no PIX.',
      idProduct: String(products[0]!.code),
    }),
    createNotification(ana, 3, {
      title: 'Novidade no app',
      message: 'Agora você acompanha a entrega direto pelo app. Saiba mais em https://www.torvale.sandbox/entrega',
    }),
    createNotification(ana, 40, {
      title: 'Boas-vindas à Torvale',
      message: 'Sua oficina começa aqui. Aproveite as ofertas da semana!',
      readed: true,
    }),
  ]
  ana.privacy = { ...noConsent, email: true, push: true, termoAceite: true }

  // A company account: `nomeRazaoSocial` is the firm and `nomeComprador` the person who buys for
  // it. The factories prefer the buyer's name, so cards and addresses show Marcos and not the
  // firm.
  const marcos = createCustomer({
    codCliente: 1002,
    tipoPessoa: 'J',
    nomeRazaoSocial: 'Metalurgica Vale Forte Ltda',
    nomeComprador: 'Marcos Pereira Nunes',
    email: 'compras@valeforte.sandbox',
    cpfCnpj: '18276450000177',
    ddd: '19',
    telefone: '32345678',
    rgIe: '110042490114',
    idContatoOracle: 40102,
  })
  // Three companies under one sign-in, each with its own code apart from the account's 1002. The
  // first repeats the account's document and is the main one. The second has letters in its CNPJ,
  // which `isCnpj` allows in the first twelve characters. The third is inactive.
  marcos.companies = [
    createCompany(marcos, {
      codCliente: 2001,
      nomeRazaoSocial: 'Metalurgica Vale Forte Ltda',
      cpfCnpj: '18276450000177',
      rgIe: '110042490114',
      bitPrincipal: true,
    }),
    createCompany(marcos, { codCliente: 2002, nomeRazaoSocial: 'Vale Forte Usinagem Ltda', cpfCnpj: 'TR4V4L30000160' }),
    createCompany(marcos, {
      codCliente: 2003,
      nomeRazaoSocial: 'Vale Forte Filial Sul Ltda',
      cpfCnpj: '18276450000258',
      bitInativoPj: true,
    }),
  ]
  marcos.cards = [
    createCard(marcos, { id: 503, numeroCartao: '378282246310005', anoCartao: '2030' }, ['AMEX', 'american', 'American Express']),
  ]
  marcos.privacy = { ...noConsent, email: true, sms: true, termoAceite: true }

  // A customer with nothing but a record: no addresses, cards, companies or notifications, so
  // every list is empty.
  const bruno = createCustomer({
    codCliente: 1003,
    tipoPessoa: 'F',
    nomeRazaoSocial: 'Bruno Costa Alves',
    email: 'bruno@torvale.sandbox',
    cpfCnpj: '31415926590',
    ddd: '21',
    telefone: '998877665',
  })

  // Has a password of her own, "123456", and the weak-password flag. It is just long enough for
  // `changePassword`, which clears the flag once a different password is saved.
  const carla = createCustomer(
    {
      codCliente: 1004,
      tipoPessoa: 'F',
      nomeRazaoSocial: 'Carla Dias Rocha',
      email: 'carla@torvale.sandbox',
      cpfCnpj: '27182818205',
      ddd: '31',
      telefone: '33445566',
      bitSenhaFraca: true,
    },
    '123456',
  )
  // The house number is text, so it can also hold "S/N" for a building without one.
  carla.addresses = [
    createAddress(carla, {
      id: 14,
      tipoEndereco: 'Casa',
      cep: '30130010',
      logradouro: 'Avenida Afonso Pena',
      numero: 'S/N',
      bairro: 'Centro',
      cidade: 'Belo Horizonte',
      estado: 'MG',
      bitPrincipal: true,
    }),
  ]

  // The only customer whose record sets `bitFraudador`.
  const davi = createCustomer({
    codCliente: 1005,
    tipoPessoa: 'F',
    nomeRazaoSocial: 'Davi Nunes Prado',
    email: 'davi@torvale.sandbox',
    cpfCnpj: '16180339805',
    ddd: '11',
    telefone: '912345678',
    bitFraudador: true,
  })
  // Lives at Ana's first address, so her addresses must be assigned before this line. The copy
  // gets its own id, customer code and recipient; all other fields, the telephone included, stay
  // as in hers.
  davi.addresses = [{ ...ana.addresses[0]!, id: 15, codCliente: 1005, responsavel: 'Davi Nunes Prado' }]

  // An active affiliate with a partner code. Her consents below therefore include the affiliates'
  // terms, which the other customers lack.
  const elisa = createCustomer({
    codCliente: 1006,
    tipoPessoa: 'F',
    nomeRazaoSocial: 'Elisa Ramos Teles',
    email: 'elisa@torvale.sandbox',
    cpfCnpj: '14142135651',
    ddd: '92',
    telefone: '991122334',
    codParceiroAfiliado: 'ELISA10',
    parceiroAtivo: true,
  })
  elisa.addresses = [
    createAddress(elisa, {
      id: 16,
      tipoEndereco: 'Casa',
      cep: '69010060',
      logradouro: 'Avenida Eduardo Ribeiro',
      numero: '520',
      bairro: 'Centro',
      cidade: 'Manaus',
      estado: 'AM',
      bitPrincipal: true,
    }),
  ]
  elisa.privacy = {
    ...noConsent,
    email: true,
    push: true,
    whatsapp: true,
    termoAceite: true,
    termoSorteio: true,
    termoAceiteAfiliados: true,
  }

  // Shares his e-mail with the company account that follows, so a search by e-mail can lead to two
  // accounts. Keep both e-mails equal.
  const fabio = createCustomer({
    codCliente: 1007,
    tipoPessoa: 'F',
    nomeRazaoSocial: 'Fabio Mendes Luz',
    email: 'fabio@torvale.sandbox',
    cpfCnpj: '17320508052',
    ddd: '41',
    telefone: '988776655',
  })
  const fabioLtda = createCustomer({
    codCliente: 1008,
    tipoPessoa: 'J',
    nomeRazaoSocial: 'Mendes Reformas Ltda',
    nomeComprador: 'Fabio Mendes Luz',
    email: 'fabio@torvale.sandbox',
    cpfCnpj: '40506070000130',
    ddd: '41',
    telefone: '988776655',
  })

  // Has neither document nor telephone. As an empty document counts as missing, `/cliente/v2` lets
  // him add a CPF once, but the same request must also bring a valid telephone.
  const gil = createCustomer({
    codCliente: 1009,
    tipoPessoa: 'F',
    nomeRazaoSocial: 'Gil',
    email: 'gil@torvale.sandbox',
    cpfCnpj: '',
    ddd: '',
    telefone: '',
  })

  // Has two addresses but no main one, since neither sets `bitPrincipal`.
  const hugo = createCustomer({
    codCliente: 1010,
    tipoPessoa: 'F',
    nomeRazaoSocial: 'Hugo Barros Leal',
    email: 'hugo@torvale.sandbox',
    cpfCnpj: '26457513182',
    ddd: '41',
    telefone: '997755331',
  })
  hugo.addresses = [
    createAddress(hugo, {
      id: 17,
      tipoEndereco: 'Casa',
      cep: '80020310',
      logradouro: 'Rua XV de Novembro',
      numero: '0',
      bairro: 'Centro',
      cidade: 'Curitiba',
      estado: 'PR',
    }),
    createAddress(hugo, {
      id: 18,
      tipoEndereco: 'Oficina',
      cep: '01310200',
      logradouro: 'Travessa dos Ferreiros',
      numero: '31',
      bairro: 'Bela Vista',
      cidade: 'São Paulo',
      estado: 'SP',
    }),
  ]

  // Lacks only the document: unlike Gil, she has a telephone and a main address.
  const iara = createCustomer({
    codCliente: 1011,
    tipoPessoa: 'F',
    nomeRazaoSocial: 'Iara Pinto Sales',
    email: 'iara@torvale.sandbox',
    cpfCnpj: '',
    ddd: '11',
    telefone: '965432187',
  })
  iara.addresses = [
    createAddress(iara, {
      id: 19,
      tipoEndereco: 'Casa',
      cep: '05402000',
      logradouro: 'Rua Teodoro Sampaio',
      numero: '742',
      bairro: 'Pinheiros',
      cidade: 'São Paulo',
      estado: 'SP',
      bitPrincipal: true,
    }),
  ]

  // A company account with a single company, where Marcos has three. Without an `rgIe`,
  // `createCompany` makes it "NAO_CONTRIBUINTE".
  const olga = createCustomer({
    codCliente: 1012,
    tipoPessoa: 'J',
    nomeRazaoSocial: 'Pedra Azul Obras Ltda',
    nomeComprador: 'Olga Freitas Mota',
    email: 'obras@pedraazul.sandbox',
    cpfCnpj: '33445566000186',
    ddd: '19',
    telefone: '34567890',
  })
  olga.companies = [
    createCompany(olga, {
      codCliente: 2004,
      nomeRazaoSocial: 'Pedra Azul Obras Ltda',
      cpfCnpj: '33445566000186',
      bitPrincipal: true,
    }),
  ]

  return [ana, marcos, bruno, carla, davi, elisa, fabio, fabioLtda, gil, hugo, iara, olga]
}

/**
 * These factories are constants, so `createCustomers` can run only after this whole module has
 * loaded. Lists and consents are new for each customer, while `record` is kept as passed and later
 * changed in place.
 */
const createCustomer = (record: CustomerRecord, ownPassword = password): Customer => ({
  record,
  password: ownPassword,
  addresses: [],
  companies: [],
  cards: [],
  notifications: [],
  privacy: { ...noConsent, termoAceite: true },
})

/**
 * `fields` comes last and so overrides any default, even the owner's code: company addresses use
 * this to carry the company's code. The recipient is the buyer if there is one, otherwise the
 * customer's own name.
 */
const createAddress = ({ record }: Customer, fields: Partial<Address>): Address => ({
  id: 0,
  codCliente: record.codCliente,
  tipoEndereco: 'Principal',
  cep: '',
  logradouro: '',
  numero: '',
  bairro: '',
  cidade: '',
  estado: '',
  complemento: '',
  informacoesAdicionais: '',
  ddd: record.ddd,
  telefone: record.telefone,
  responsavel: record.nomeComprador ?? record.nomeRazaoSocial,
  bitPrincipal: false,
  isActive: true,
  ...fields,
})

/**
 * Derives the missing parts from the code and the owner. Company 2001 gets an address with id
 * 20010 and number "1001". An `rgIe` makes it "CONTRIBUINTE"; 2002 has none and becomes
 * "NAO_CONTRIBUINTE".
 */
const createCompany = (
  owner: Customer,
  fields: Pick<Company, 'codCliente' | 'nomeRazaoSocial' | 'cpfCnpj'> & Partial<Company>,
): Company => ({
  rgIe: '',
  tipoContribuinte: fields.rgIe ? 'CONTRIBUINTE' : 'NAO_CONTRIBUINTE',
  inscricaoSuframa: '',
  emailNf: owner.record.email,
  bitInativoPj: false,
  bitPrincipal: false,
  enderecos: [
    createAddress(owner, {
      id: fields.codCliente * 10,
      codCliente: fields.codCliente,
      cep: '13015904',
      logradouro: 'Rua Doutor Quirino',
      numero: String(fields.codCliente - 1000),
      bairro: 'Centro',
      cidade: 'Campinas',
      estado: 'SP',
      bitPrincipal: true,
    }),
  ],
  ...fields,
})

/**
 * The three brand texts are matched by position, and the compiler can't notice a swap. A company's
 * record holds a CNPJ, so its cards get a fixed document instead. Marcos's card has the name
 * "MARCOS PEREIRA NUNES" and the telephone "1932345678".
 */
const createCard = (
  { record }: Customer,
  fields: Pick<Card, 'id' | 'numeroCartao' | 'anoCartao'>,
  [bandeiraCartao, bandeiraClass, slugCartao]: [string, string, string],
): Card => ({
  ...fields,
  bandeiraCartao,
  bandeiraClass,
  slugCartao,
  mesCartao: '05',
  nomeCartao: (record.nomeComprador ?? record.nomeRazaoSocial).toUpperCase(),
  documentoCartao: record.tipoPessoa === 'F' ? record.cpfCnpj : '22360679767',
  telefoneCartao: record.ddd + record.telefone,
})

let lastNotification = 0

/**
 * Dates the entry back from now by whole days of 24 hours, so its age is the same whenever the
 * sandbox starts. An entry counts as unread unless `fields` says otherwise.
 */
export const createNotification = (
  { record }: Customer,
  daysAgo: number,
  fields: Pick<Notification, 'title' | 'message'> & Partial<Notification>,
): Notification => ({
  _id: `aviso-${++lastNotification}`,
  codCli: String(record.codCliente),
  readed: false,
  createdAt: new Date(Date.now() - daysAgo * 24 * 60 * 60 * 1000).toISOString(),
  idProduct: '',
  imgProduct: '',
  ...fields,
})

import { ProfessionModel } from '#/core/models/ProfessionModel'
import { toHttpsPictureUrl } from '#/core/models/pictureUrls'
import { read } from '#/core/models/read'
import { applyMask, formatPhone, masks, removeMask } from '#/core/utils/masks'
import type { AddressModel } from './AddressModel'
import type { CompanyModel } from './CompanyModel'
import type { CreditCartModel } from './CreditCartModel'

export type UserModel = ReturnType<typeof UserModel.fromJson>

/** The signed-in customer. */
export const UserModel = {
  fromJson(json: unknown) {
    const { integer, text, code, flag, object } = read(json)
    /** "F" for a person. With any other text, the customer is a company. */
    const typePerson = text('tipoPessoa').toUpperCase()
    const isPerson = typePerson === 'F'
    const name = text('nomeRazaoSocial') || text('nome')
    const buyerName = text('nomeComprador')
    const newName = isPerson ? name : buyerName
    const words = newName.split(/\s+/).filter(Boolean)
    const ddd = code('ddd')
    const phone = removeMask(code('telefone'))
    const document = removeMask(code('cpfCnpj'))
    return {
      idClient: integer('codCliente'),
      typePerson,
      isPerson,
      name,
      buyerName,
      /** In spite of its name, this isn't a changed name, but that of the person who uses the app: for a company, the buyer. */
      newName,
      firstName: words[0] ?? '',
      email: text('email'),
      ddd,
      phone,
      phonePersonalized: ddd && phone && formatPhone(ddd + phone),
      dddCellPhone: code('dddCelular') || ddd,
      cellPhone: removeMask(code('celular')) || phone,
      document,
      documentPersonalized: isPerson ? applyMask(document, masks.cpf) : '',
      photo: toHttpsPictureUrl(text('foto')),
      weakPasswordBit: flag('bitSenhaFraca'),
      bitFraudster: flag('bitFraudador'),
      affiliatePartnerId: code('codParceiroAfiliado'),
      activePartner: flag('parceiroAtivo'),
      oracleContactId: code('idContatoOracle'),
      profession: object('profissao', ProfessionModel.fromJson),
      rgIE: code('rgIe'),
      ruralProducerBit: flag('produtorRural'),
      ...(object('notaFiscal', readInvoiceRecipient) ?? readInvoiceRecipient({})),

      /** True once the app no longer waits for the fields below, even if some of them are still missing. */
      isWhole: false,

      // The service's record lacks the fields below: `fetchCustomer` loads them with other requests.

      /** True if the customer takes part in the affiliate programme. Undefined until their consent to it is loaded. */
      isAffiliate: undefined as boolean | undefined,
      isPrizeDrawAccepted: false,
      /** -1 until the notifications are loaded. */
      unreadNotifications: -1,
      cards: [] as CreditCartModel[],
      addresses: [] as AddressModel[],
      companies: [] as CompanyModel[],
      get mainAddress(): AddressModel | undefined {
        return this.addresses.find(address => address.isMain)
      },
      get mainCompany(): CompanyModel | undefined {
        return this.companies.find(company => company.isMain)
      },
      /** The address that orders are sent to: a person's main address or, for a business customer, that of their main company. */
      get destination(): AddressModel | undefined {
        return this.isPerson ? this.mainAddress : this.mainCompany?.address
      },
    }
  },
}

/** All texts are empty if the customer has named nobody who receives the invoices. */
function readInvoiceRecipient(json: unknown) {
  const { text, code, flag } = read(json)
  const cpf = removeMask(code('cpf'))
  return {
    nameNF: text('nome'),
    documentNF: cpf,
    documentNFPersonalized: applyMask(cpf, masks.cpf), // "123.456.789-09"
    dddNF: code('ddd'),
    phoneNF: removeMask(code('telefone')),
    ieNF: code('inscricaoEstadual'),
    ruralProducerNF: flag('produtorRural'),
  }
}

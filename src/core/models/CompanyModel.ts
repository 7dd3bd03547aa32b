import { applyMask, masks, removeMask } from '#/core/utils/masks'
import { AddressModel } from './AddressModel'
import { read } from './read'

export type CompanyModel = ReturnType<typeof CompanyModel.fromJson>

/** A company that the customer buys for. */
export const CompanyModel = {
  fromJson(json: unknown) {
    const { integer, text, code, flag, list } = read(json)
    const cnpj = removeMask(code('cpfCnpj'))
    return {
      /** The customer code of the company, not of the person who buys for it. */
      idClient: integer('codCliente'),
      corporateName: text('nomeRazaoSocial'),
      cnpj,
      cnpjMasked: applyMask(cnpj, masks.cnpj),
      stateRegistration: code('rgIe'),
      /** "CONTRIBUINTE", "NAO_CONTRIBUINTE", "NAO_CONTRIBUINTE_COM_IE" or "ORGAO_PUBLICO". */
      contributorType: text('tipoContribuinte'),
      suframaRegistration: code('inscricaoSuframa'),
      invoiceEmail: text('emailNf'),
      isInactive: flag('bitInativoPj'),
      isMain: flag('bitPrincipal'),
      address: list('enderecos', AddressModel.fromJson)[0] ?? AddressModel.fromJson({}),
    }
  },
}

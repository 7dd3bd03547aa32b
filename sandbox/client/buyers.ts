import { type Customer, customers } from './customers'

/** Who buys under a code: a customer, or one of the companies of a customer. The account is the one that signs in. */
export function findBuyer(code: unknown) {
  for (const account of customers as Customer[]) {
    const { record, addresses, companies } = account
    if (record.codCliente === Number(code))
      return { account, name: record.nomeRazaoSocial, document: record.cpfCnpj, type: record.tipoPessoa, addresses }
    const company = companies.find(({ codCliente }) => codCliente === Number(code))
    if (company)
      return { account, name: company.nomeRazaoSocial, document: company.cpfCnpj, type: 'J', addresses: company.enderecos }
  }
}

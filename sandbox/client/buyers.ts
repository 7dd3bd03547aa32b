import { type Customer, customers } from './customers'

/**
 * Finds a buyer by their code: a customer, or one of a customer's companies.
 * `account` is the customer who signs in to buy. Returns undefined if nobody has the code.
 */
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

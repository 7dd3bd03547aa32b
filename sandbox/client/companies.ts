/*
 * Manages the companies that a business customer buys for: listing, adding, editing, choosing the
 * main one and switching one off or on. Adding and editing share `parseCompany`, which returns
 * either the checked data or an error text, so callers test the type of the result before they
 * store it. The companies sit inside their owner's entry in `customers` and are changed in place.
 * `findCompany` finds both the company and its owner from the company's code.
 */
import { Hono } from 'hono'
import { findAddressError, parseAddress } from './addresses'
import { type Company, type Customer, customers, findCustomer, isEmail } from './customers'
import { accepted, refused } from './outcomes'

const noCompany = refused('Empresa não encontrada')
/**
 * These must match the union in `Company`, since `parseCompany` casts to that type after checking
 * this list.
 */
const contributorTypes = ['CONTRIBUINTE', 'NAO_CONTRIBUINTE', 'NAO_CONTRIBUINTE_COM_IE', 'ORGAO_PUBLICO']

/**
 * The first new company gets 2101. New customers are numbered separately, from 5001. `findBuyer`
 * looks up both kinds by the same code, so the ranges mustn't overlap.
 */
let lastCode = 2100

export const companies = new Hono()
  // Returns all companies of a customer or, if `code` belongs to a company, only this one.
  .get('/cliente/:code/filiais', c => {
    const code = Number(c.req.param('code'))
    const company = findCompany(code)?.company
    // A customer without companies yields an empty list, which isn't replaced by the fallback and
    // leads to the refusal below.
    const results = findCustomer(code)?.companies ?? (company ? [company] : [])
    return c.json(results.length ? accepted(results) : refused('Nenhuma empresa encontrada'))
  })

  .post('/cliente/:code/filial', async c => {
    const owner = findCustomer(Number(c.req.param('code')))
    // This also covers an unknown code, as a missing owner has no type.
    if (owner?.record.tipoPessoa !== 'J') return c.json(refused('Cliente não encontrado'))
    const codCliente = lastCode + 1
    const company = parseCompany(codCliente, await c.req.json(), owner)
    if (typeof company === 'string') return c.json(refused(company))
    // The counter moves on only after the checks, so a refused request doesn't use up a code.
    lastCode = codCliente
    // The first company of an owner becomes the main one, whatever the request says.
    owner.companies.push({ ...company, bitInativoPj: false, bitPrincipal: !owner.companies.length })
    return c.json(accepted({ codCliente }, 'Empresa cadastrada com sucesso'))
  })

  .put('/cliente/filial', async c => {
    const body = await c.req.json()
    const { owner, company } = findCompany(body.codCliente) ?? {}
    if (!owner || !company) return c.json(noCompany)
    const changes = parseCompany(company.codCliente, body, owner)
    if (typeof changes === 'string') return c.json(refused(changes))
    // The result has no flags, so whether the company is active or the main one stays as it was.
    // Its address list is replaced, and optional fields that weren't sent become empty.
    Object.assign(company, changes)
    return c.json(accepted({ codCliente: company.codCliente }, 'Empresa atualizada com sucesso'))
  })

  .put('/cliente/filial/principal', async c => {
    const { owner, company } = findCompany((await c.req.json()).codCliente) ?? {}
    if (!owner || !company || company.bitInativoPj) return c.json(noCompany)
    for (const ownCompany of owner.companies) ownCompany.bitPrincipal = ownCompany === company
    return c.json(accepted())
  })

  // Deactivates a company. The same request activates it again.
  .put('/cliente/alterarsituacao', async c => {
    const { company } = findCompany((await c.req.json()).codCliente) ?? {}
    if (!company) return c.json(noCompany)
    company.bitInativoPj = !company.bitInativoPj
    // An inactive company can't be the main one. Activating it again doesn't give the flag back.
    if (company.bitInativoPj) company.bitPrincipal = false
    return c.json(accepted())
  })

/** Finds a company and the customer who owns it. */
function findCompany(code: number) {
  for (const owner of customers) {
    const company = owner.companies.find(({ codCliente }) => codCliente === code)
    if (company) return { owner, company }
  }
}

/** Returns the company that a request describes. Returns an error text if the request is invalid. */
function parseCompany(
  codCliente: number,
  body: Record<string, string | null>,
  { record }: Customer,
): Omit<Company, 'bitInativoPj' | 'bitPrincipal'> | string {
  const { cnpj, razaoSocial, tipoContribuinte, emailNf } = body
  const allCompanies = customers.flatMap(({ companies }) => companies)
  // Inactive companies and those of other customers count too. The company's own code is left out,
  // so that an edit can keep its CNPJ.
  const isTaken = allCompanies.some(company => company.cpfCnpj === cnpj && company.codCliente !== codCliente)
  // Twelve capital letters or digits and then two digits, without punctuation.
  if (!cnpj || !/^[A-Z\d]{12}\d\d$/.test(cnpj)) return 'CNPJ inválido.'
  if (isTaken) return 'Já existe este CNPJ cadastrado.'
  if (!razaoSocial) return 'Informe a razão social.'
  if (!contributorTypes.includes(tipoContribuinte ?? '')) return 'Selecione um tipo de contribuinte.'
  if (tipoContribuinte === 'CONTRIBUINTE' && !body.inscricaoEstadual) return 'Informe a inscrição estadual.'
  if (!isEmail(emailNf)) return 'E-mail inválido.'

  // An address is refused without a contact, so the company's name is used if the owner has no
  // buyer name.
  const responsavel = record.nomeComprador || razaoSocial
  // The fixed values come after the body and therefore override fields of the same name in the
  // request.
  const address = parseAddress({ ...body, codCliente, responsavel, bitPrincipal: true })
  // An address error is returned as text. Otherwise the company gets one address, whose id is ten
  // times its code: 21010 for company 2101.
  return (
    findAddressError(address) ?? {
      codCliente,
      nomeRazaoSocial: razaoSocial,
      cpfCnpj: cnpj,
      rgIe: body.inscricaoEstadual ?? '',
      tipoContribuinte: tipoContribuinte as Company['tipoContribuinte'],
      inscricaoSuframa: body.inscricaoSuframa ?? '',
      emailNf: emailNf!,
      enderecos: [{ ...address, id: codCliente * 10, isActive: true }],
    }
  )
}

import { Hono } from 'hono'
import { findAddressError, parseAddress } from './addresses'
import { type Company, type Customer, customers, findCustomer, isEmail } from './customers'
import { accepted, refused } from './outcomes'

const noCompany = refused('Empresa não encontrada')
const contributors = ['CONTRIBUINTE', 'NAO_CONTRIBUINTE', 'NAO_CONTRIBUINTE_COM_IE', 'ORGAO_PUBLICO']

let lastCode = 2100

export const companies = new Hono()
  // the path takes a customer's code, or the code of one company to get it alone
  .get('/cliente/:code/filiais', c => {
    const code = Number(c.req.param('code'))
    const company = findOwned(code)?.company
    const found = findCustomer(code)?.companies ?? (company ? [company] : [])
    return c.json(found.length ? accepted(found) : refused('Nenhuma empresa encontrada'))
  })

  .post('/cliente/:code/filial', async c => {
    const owner = findCustomer(Number(c.req.param('code')))
    if (owner?.record.tipoPessoa !== 'J') return c.json(refused('Cliente não encontrado'))
    const codCliente = lastCode + 1
    const company = companyOf(codCliente, await c.req.json(), owner)
    if (typeof company === 'string') return c.json(refused(company))
    lastCode = codCliente
    owner.companies.push({ ...company, bitInativoPj: false, bitPrincipal: !owner.companies.length })
    return c.json(accepted({ codCliente }, 'Empresa cadastrada com sucesso'))
  })

  .put('/cliente/filial', async c => {
    const body = await c.req.json()
    const { owner, company } = findOwned(body.codCliente) ?? {}
    if (!owner || !company) return c.json(noCompany)
    const changed = companyOf(company.codCliente, body, owner)
    if (typeof changed === 'string') return c.json(refused(changed))
    Object.assign(company, changed)
    return c.json(accepted({ codCliente: company.codCliente }, 'Empresa atualizada com sucesso'))
  })

  .put('/cliente/filial/principal', async c => {
    const { owner, company } = findOwned((await c.req.json()).codCliente) ?? {}
    if (!owner || !company || company.bitInativoPj) return c.json(noCompany)
    for (const each of owner.companies) each.bitPrincipal = each === company
    return c.json(accepted())
  })

  // switches: the same call once more brings the company back
  .put('/cliente/alterarsituacao', async c => {
    const { company } = findOwned((await c.req.json()).codCliente) ?? {}
    if (!company) return c.json(noCompany)
    company.bitInativoPj = !company.bitInativoPj
    if (company.bitInativoPj) company.bitPrincipal = false
    return c.json(accepted())
  })

function findOwned(code: number) {
  for (const owner of customers) {
    const company = owner.companies.find(({ codCliente }) => codCliente === code)
    if (company) return { owner, company }
  }
}

/** The company that a request describes, or why the service refuses it. */
function companyOf(
  codCliente: number,
  body: Record<string, string | null>,
  { record }: Customer,
): Omit<Company, 'bitInativoPj' | 'bitPrincipal'> | string {
  const { cnpj, razaoSocial, tipoContribuinte, emailNf } = body
  const ownCode = (each: Company) => each.codCliente === codCliente
  const isTaken = customers.some(({ companies }) => companies.some(each => each.cpfCnpj === cnpj && !ownCode(each)))
  if (!cnpj || !/^[A-Z\d]{12}\d\d$/.test(cnpj)) return 'CNPJ inválido.'
  if (isTaken) return 'Já existe este CNPJ cadastrado.'
  if (!razaoSocial) return 'Informe a razão social.'
  if (!contributors.includes(tipoContribuinte ?? '')) return 'Selecione um tipo de contribuinte.'
  if (tipoContribuinte === 'CONTRIBUINTE' && !body.inscricaoEstadual) return 'Informe a inscrição estadual.'
  if (!isEmail(emailNf)) return 'E-mail inválido.'

  const responsavel = record.nomeComprador || razaoSocial
  const address = parseAddress({ ...body, codCliente, responsavel, bitPrincipal: true })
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

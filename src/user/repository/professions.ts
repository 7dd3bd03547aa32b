import { ProfessionModel } from '#/core/models/ProfessionModel'
import { get, post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { readOutcome } from './outcome'

const ignoreError = () => undefined

/** What customers may live on; an empty list when the service doesn't tell. */
export async function getProfession() {
  const answer = await get(Environment.urlClient, '/profissoes').catch(ignoreError)
  return answer?.isOk ? answer.read('results').list('value', ProfessionModel.fromJson) : []
}

interface Job {
  codCliente: number
  codPedido: number
  /** One of the list, or in the customer's own words. */
  idProfissao: number | null
  profissao: string | null
}

/** None when the service had no say. A reward hangs on it: nobody sends it twice by themselves. */
export const saveJob = (job: Job) => post(Environment.urlClient, '/cliente/profissao', job).then(readOutcome).catch(ignoreError)

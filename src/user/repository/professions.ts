import { ProfessionModel } from '#/core/models/ProfessionModel'
import { get, post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { readOutcome } from './outcome'

const ignoreError = () => undefined

/** Returns the professions that a customer can choose from. Empty if they can't be loaded. */
export async function getProfession() {
  const answer = await get(Environment.urlClient, '/profissoes').catch(ignoreError)
  return answer?.isOk ? answer.read('results').list('value', ProfessionModel.fromJson) : []
}

interface Job {
  codCliente: number
  codPedido: number
  /** The id of a profession from the list. Null if the customer has typed theirs. */
  idProfissao: number | null
  /** The profession as the customer has typed it. Null if they have chosen one from the list. */
  profissao: string | null
}

/** Saves the customer's profession, which earns points. If this returns undefined, check their record before you try again. */
export const saveJob = (job: Job) => post(Environment.urlClient, '/cliente/profissao', job).then(readOutcome).catch(ignoreError)

import { type Answer, get, NoConnection } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { InvalidFormatException, NoInternetException, UnknownException } from '#/core/utils/exceptions'

type Query = Record<string, string | number | null | undefined>

/** Asks the catalogue service. None for any status but 200. */
export async function ask(address: string, query?: Query) {
  return readable(await get(Environment.urlProduct, address, { query }))
}

/** Asks for one record. None when there is no such thing; a service in trouble can't tell, and that is a failure. */
export async function find(address: string, query?: Query) {
  const answer = await get(Environment.urlProduct, address, { query })
  if (answer.status >= 500) throw new UnknownException(`Status ${answer.status}`)
  return readable(answer)
}

function readable(answer: Answer) {
  if (!answer.isOk) return
  if (answer.json === undefined) throw new InvalidFormatException('Formato inválido de dados')
  return answer
}

/** What an answer can't do without. */
export function present<T>(value: T | null | undefined, name: string): T {
  if (value === null || value === undefined) throw new UnknownException(`Resposta sem "${name}"`)
  return value
}

/** For the lists that fill a page: the page tells a missing network from all else. */
export async function mapped<T>(work: () => Promise<T>): Promise<T> {
  try {
    return await work()
  } catch (error) {
    if (error instanceof NoConnection) throw new NoInternetException('Sem Internet')
    if (error instanceof InvalidFormatException) throw error
    throw unknown(error)
  }
}

/** For what a filter panel offers: it does without, whatever went wrong. */
export async function wrapped<T>(work: () => Promise<T>): Promise<T> {
  try {
    return await work()
  } catch (error) {
    throw unknown(error)
  }
}

/** The services want a decimal point in every price: 0.0, 200.0, 1399.98. */
export const decimalText = (price: number) => (Number.isInteger(price) ? price.toFixed(1) : String(price))

const unknown = (error: unknown) =>
  error instanceof UnknownException ? error : new UnknownException(error instanceof Error ? error.message : String(error))

import { get, NoConnection } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { InvalidFormatException, NoInternetException, UnknownException } from '#/core/utils/exceptions'

/** Asks the catalogue service. None for any status but 200. */
export async function ask(address: string, query?: Record<string, string | number | null | undefined>) {
  const answer = await get(Environment.urlProduct, address, { query })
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

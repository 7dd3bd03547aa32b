import { Data } from '#/appConfig/Data'
import { Environment } from '#/core/settings'
import { post } from './http'

/** Asks the store to write when a sold-out product is back. True when it will. */
export async function stockAlert(email: string, productId: number, name: string, receiveOffers: boolean) {
  const answer = await post(Environment.urlClient, '/cliente/aviseme/esgotados', {
    codProduto: productId,
    email,
    nome: name,
    receberEmail: receiveOffers,
    ip: Data.deviceIp,
  })
  return answer.isOk && answer.read('results').flag('response')
}

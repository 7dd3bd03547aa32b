import { Data } from '#/appConfig/Data'
import { Environment } from '#/core/settings'
import { post } from './http'

/** Asks the store to send an e-mail when a sold-out product is available again. Returns true if the store will do so. */
export async function stockAlert(email: string, productId: number, name: string, receiveOffers: boolean) {
  const answer = await post(Environment.urlClient, '/cliente/aviseme/esgotados', {
    codProduto: productId,
    email,
    nome: name,
    receberEmail: receiveOffers,
    ip: Data.deviceIp,
  })
  return answer.isSuccess
}

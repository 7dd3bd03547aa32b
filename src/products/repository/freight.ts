import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { FreightDetailModel } from '#/products/models/FreightDetailModel'

/** How a product gets to a postal code; none when it doesn't get there. */
export async function calcFreightDetail(productId: number, quantity: number, zipCode: string) {
  const answer = await post(Environment.urlFreightDetail, '', {
    idProduct: productId,
    quantity,
    cep: zipCode.replaceAll('-', ''),
    channel: 'APP-KVO',
    notConsiderCepToPickup: true,
    showZunoOption: true,
  })
  return answer.isOk && answer.json !== undefined ? FreightDetailModel.fromJson(answer.json, quantity) : undefined
}

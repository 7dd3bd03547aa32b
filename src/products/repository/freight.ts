import { post, Refused, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { FreightDetailModel } from '#/products/models/FreightDetailModel'

/** Returns the ways to deliver a product to a postal code, with their prices. If there are none, the failure is `refused`. */
export function calcFreightDetail(productId: number, quantity: number, zipCode: string) {
  const request = post(Environment.urlFreightDetail, '', {
    idProduct: productId,
    quantity,
    cep: zipCode.replaceAll('-', ''),
    channel: 'APP-KVO',
    notConsiderCepToPickup: true,
    showZunoOption: true,
  })
  return toResult(request, answer => {
    if (answer.hasFoundNothing) return undefined // counts as a failure
    // without this line, a refusal with the status of a success would look like a free delivery
    if (answer.hasRefusalInBody) throw new Refused()
    return FreightDetailModel.fromJson(answer.json, quantity)
  })
}

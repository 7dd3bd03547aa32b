import { post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { FreightDetailModel } from '#/products/models/FreightDetailModel'

/** How a product gets to a postal code; refused when it doesn't get there. */
export function calcFreightDetail(productId: number, quantity: number, zipCode: string) {
  const request = post(Environment.urlFreightDetail, '', {
    idProduct: productId,
    quantity,
    cep: zipCode.replaceAll('-', ''),
    channel: 'APP-KVO',
    notConsiderCepToPickup: true,
    showZunoOption: true,
  })
  return toResult(request, ({ isEmpty, json }) => (isEmpty ? undefined : FreightDetailModel.fromJson(json, quantity)))
}

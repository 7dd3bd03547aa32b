import type { Result } from '#/core/models/Result'
import { post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { FreightDetailModel } from '#/products/models/FreightDetailModel'

/** Returns the ways to deliver a product to a postal code, with their prices. If there are none, the failure is `refused`. */
export async function calcFreightDetail(
  productId: number,
  quantity: number,
  zipCode: string,
): Promise<Result<FreightDetailModel>> {
  const request = post(Environment.urlFreightDetail, '', {
    idProduct: productId,
    quantity,
    cep: zipCode.replaceAll('-', ''),
    channel: 'APP-KVO',
    notConsiderCepToPickup: true,
    showZunoOption: true,
  })
  const { value, failure } = await toResult(request, answer => {
    if (answer.hasFoundNothing) return undefined // counts as a failure
    // a refusal may also have the status of a success; without this line, it would look like a free delivery
    const isRefused = !answer.read().flag('response', true) || !answer.read('results').flag('response', true)
    return { freight: isRefused ? undefined : FreightDetailModel.fromJson(answer.json, quantity) }
  })
  if (failure) return { failure }
  return value.freight ? { value: value.freight } : { failure: { reason: 'refused' } }
}

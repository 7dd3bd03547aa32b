/*
 * Reads the list under `payments`, turning its entries into payments with
 * `PayloadDataWSModel.fromJson`.
 */
import { PayloadDataWSModel } from '#/core/models/PayloadDataWSModel'
import { read } from '#/core/models/read'

export const PayloadPaymentWSModel = {
  fromJson: (json: unknown) => ({ payments: read(json).list('payments', PayloadDataWSModel.fromJson) }),
}

import { ChangeNotifier } from '#/core/ChangeNotifier'
import { getPaymentChargeback } from '#/user/repository/selfService'

/** How the money for an order can come back. */
export class ChargebackController extends ChangeNotifier {
  /** Else the card payment is taken back. */
  isToAccount = false
  isLoading = false
  hasFailed = false

  constructor(readonly order: string) {
    super()
    void this.load()
  }

  load = () =>
    this.during('isLoading', async () => {
      const isToAccount = await getPaymentChargeback(this.order)
      this.hasFailed = isToAccount === undefined
      this.isToAccount = !!isToAccount
    })
}

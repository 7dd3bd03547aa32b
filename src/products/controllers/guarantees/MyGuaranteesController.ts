import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { GuaranteeOrder, GuaranteItemsModel } from '#/products/models/guarantees/GuaranteeDetailModel'
import { fetchGuaranteeDetail, fetchMyGuarantees } from '#/products/repository/guarantees'

/** A list that is asked for once, and again after a failure. */
class Guarantees<Entry> extends ChangeNotifier {
  entries: Entry[] = []
  isLoading = false
  hasFailed = false

  constructor(readonly ask: () => Promise<Entry[] | undefined>) {
    super()
    void this.load()
  }

  load = () =>
    this.during('isLoading', async () => {
      const entries = await this.ask()
      this.hasFailed = !entries
      this.entries = entries ?? this.entries
    })
}

/** The customer's orders with extended warranties. */
export class MyGuaranteesController extends Guarantees<GuaranteeOrder> {
  constructor(customer: number) {
    super(() => fetchMyGuarantees(customer))
  }
}

/** The products of such an order. */
export class GuaranteesDetailController extends Guarantees<GuaranteItemsModel> {
  constructor(customer: number, orderCode: string) {
    super(() => fetchGuaranteeDetail(customer, orderCode))
  }
}

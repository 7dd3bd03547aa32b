/*
 * Loads the vouchers for `code` on creation and again on each call of `load`.
 */
import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { MyValleysDataModel } from '#/user/models/MyValleysDataModel'
import { getMyValleys } from '#/user/repository/valleys'

/** The vouchers of one customer or company. */
export class MyValleysController extends ChangeNotifier {
  valleys: MyValleysDataModel[] = []
  isLoading = false
  hasFailed = false

  constructor(readonly code: number) {
    super()
    void this.load()
  }

  load = () =>
    this.during('isLoading', async () => {
      // A rejected request becomes undefined, which sets `hasFailed` and keeps the earlier
      // vouchers. An empty list is a success.
      const valleys = await getMyValleys(this.code).catch(() => undefined)
      this.hasFailed = !valleys
      this.valleys = valleys ?? this.valleys
    })
}

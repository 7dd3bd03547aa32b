/*
 * Holds the tracking points of one delivery. The constructor fetches them only if the caller
 * passes none, and `load` can be called again later.
 */
import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { Tracking } from '#/user/models/orders/Tracking'
import { getTrackingDetail } from '#/user/repository/orders'

interface Delivery {
  idClient: number
  orderNumber: string
  idEntrega?: string
}

/** The points that one delivery has passed. */
export class DeliveryPointsController extends ChangeNotifier {
  isLoading = false
  hasFailed = false

  constructor(
    readonly delivery: Delivery,
    /** Whoever has them already needn't ask. */
    public points?: Tracking[],
  ) {
    super()
    // An empty array is truthy, so it counts as known points and starts no request.
    if (!points) void this.load()
  }

  load = () =>
    this.during('isLoading', async () => {
      const { idClient, orderNumber, idEntrega = '' } = this.delivery
      const points = await getTrackingDetail(idClient, orderNumber, idEntrega)
      // Only a missing answer is a failure, an empty list isn't. After a failure, the points from
      // before stay.
      this.hasFailed = !points
      this.points = points ?? this.points
    })
}

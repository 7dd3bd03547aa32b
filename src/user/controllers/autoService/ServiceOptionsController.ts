import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { ServiceNode } from '#/user/models/autoService/ServiceNode'
import { getServiceOptions } from '#/user/repository/selfService'

/** The options below one, or the first ones. */
export class ServiceOptionsController extends ChangeNotifier {
  options: ServiceNode[] = []
  isLoading = false
  hasFailed = false

  constructor(
    readonly order: string,
    readonly delivery?: string,
    readonly parent?: string,
  ) {
    super()
    void this.load()
  }

  load = () =>
    this.during('isLoading', async () => {
      const options = await getServiceOptions(this.order, this.delivery, this.parent)
      this.hasFailed = !options
      this.options = options ?? this.options
    })
}

import { Loader } from '#/core/Loader'
import type { ServiceNode } from '#/user/models/autoService/ServiceNode'
import { getServiceOptions } from '#/user/repository/selfService'

/** The options below one, or the first ones. */
export class ServiceOptionsController extends Loader<ServiceNode[]> {
  constructor(order: string, delivery?: string, parent?: string) {
    super(() => getServiceOptions(order, delivery, parent))
  }
}

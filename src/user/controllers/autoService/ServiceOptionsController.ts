import { Loader } from '#/core/Loader'
import type { ServiceNode } from '#/user/models/autoService/ServiceNode'
import { getHelpOptions } from '#/user/repository/selfService'

/** Loads the options for help with an order: the first ones, or those below `parent`. */
export class ServiceOptionsController extends Loader<ServiceNode[]> {
  constructor(order: string, delivery?: string, parent?: string) {
    super(() => getHelpOptions(order, delivery, parent))
  }
}

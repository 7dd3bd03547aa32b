import type { AutoAtendimentoProduto } from './AutoAtendimentoProduto'
import type { OrderDeliveryModel } from './OrderDeliveryModel'
import type { ServiceAction } from './ServiceAction'
import type { ServiceNode } from './ServiceNode'

/** What the customer can get as a compensation. The keys are the codes of the service desk. */
export const refundOptions = {
  40: 'Substituir por novo produto',
  41: 'Vale compras',
  42: 'Reembolso em conta corrente',
  43: 'Estorno cartão de crédito',
}

/** What a customer has entered for a ticket. Each page changes only a copy, so that going back restores the earlier values. */
export interface ServiceRequest {
  node: ServiceNode
  /** What the customer still has to do before the ticket can be created. */
  followUps: ServiceAction[]
  /** The id of the delivery that the customer needs help with. */
  delivery?: string
  /** The same delivery with its details, once they are loaded. */
  dataNF?: OrderDeliveryModel
  productsReturn: AutoAtendimentoProduto[]
  productsTechnicalAssistance: AutoAtendimentoProduto[]
  refundOption?: keyof typeof refundOptions
  description: string
  uploads: File[]
  /** True once the customer has read `InformativePage` and continued from there. After that, it isn't opened again. */
  isInformativeScreen?: boolean
}

/** Starts a `ServiceRequest` for the option that the customer has tapped. It contains no answers from the customer yet. */
export const buildServiceRequest = (node: ServiceNode, delivery?: string): ServiceRequest => ({
  node,
  followUps: node.actions,
  delivery,
  productsReturn: [],
  productsTechnicalAssistance: [],
  description: '',
  uploads: [],
})

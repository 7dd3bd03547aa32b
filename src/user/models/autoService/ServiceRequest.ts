import type { AutoAtendimentoProduto } from './AutoAtendimentoProduto'
import type { OrderDeliveryModel } from './OrderDeliveryModel'
import type { ServiceAction, ServiceNode } from './ServiceNode'

/** What would make good for what went wrong, by the desk's codes. */
export const refundOptions = {
  40: 'Substituir por novo produto',
  41: 'Vale compras',
  42: 'Reembolso em conta corrente',
  43: 'Estorno cartão de crédito',
}

/**
 * What a customer has told so far, on the way to a ticket. Each step hands on a new one, `{ ...request, its own values }`,
 * so that nothing gets lost on the way and whoever goes back finds what was there.
 */
export interface ServiceRequest {
  node: ServiceNode
  /** What is still to be done; none left means that the ticket can be made. */
  followUps: ServiceAction[]
  /** The code of the delivery it began with or that was chosen. */
  delivery?: string
  /** The delivery that the request is about, once its details are known. */
  dataNF?: OrderDeliveryModel
  productsReturn: AutoAtendimentoProduto[]
  productsTechnicalAssistance: AutoAtendimentoProduto[]
  refundOption?: keyof typeof refundOptions
  description: string
  uploads: File[]
  /** The information was read: don't show it again. */
  isInformativeScreen: boolean
}

/** A tapped option begins anew. */
export const createServiceRequest = (node: ServiceNode, delivery?: string): ServiceRequest => ({
  node,
  followUps: node.actions,
  delivery,
  productsReturn: [],
  productsTechnicalAssistance: [],
  description: '',
  uploads: [],
  isInformativeScreen: false,
})

import type { AutoAtendimentoProduto } from './AutoAtendimentoProduto'
import type { OrderDeliveryModel } from './OrderDeliveryModel'
import type { ServiceAction, ServiceNode } from './ServiceNode'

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
  /** The desk's code of what the customer wants: 40 a new product, 41 a voucher, 42 money back, 43 a credit on the card. */
  refundOption?: 40 | 41 | 42 | 43
  description: string
  uploads: File[]
  /** The information was read: don't show it again. */
  isInformativeScreen: boolean
}

/** A tapped option begins anew. */
export const newServiceRequest = (node: ServiceNode, delivery?: string): ServiceRequest => ({
  node,
  followUps: node.actions,
  delivery,
  productsReturn: [],
  productsTechnicalAssistance: [],
  description: '',
  uploads: [],
  isInformativeScreen: false,
})

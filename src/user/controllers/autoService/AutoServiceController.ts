import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { ConfirmedContact } from '#/user/controllers/serviceTicket/ConfirmedContact'
import type { ServiceNode } from '#/user/models/autoService/ServiceNode'
import { createServiceRequest, type ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import { openNextStep, openOption } from './openNextStep'

interface Order {
  customer: number
  clientId: string
  orderId: string
  orderDate: string
}

/** The help with one order, from the first question to the ticket: all pages on the way share it. */
export class AutoServiceController extends ChangeNotifier {
  /** The signed-in customer's code. */
  readonly customer: number
  /** Whom the order belongs to: the customer, or one of their companies. */
  readonly clientId: string
  readonly orderId: string
  readonly orderDate: string

  isLoadingTicket = false
  isLoadingDocument = false
  contact: ConfirmedContact = {}

  constructor({ customer, clientId, orderId, orderDate }: Order) {
    super()
    this.customer = customer
    this.clientId = clientId
    this.orderId = orderId
    this.orderDate = orderDate
  }

  /** A tapped option begins a new request. */
  onTapValidations = (option: ServiceNode, delivery?: string) => openOption(this, createServiceRequest(option, delivery))

  /** Each page hands on what it has added, and what comes after it. */
  onTapValidationsActions = (request: ServiceRequest) => openNextStep(this, request)
}

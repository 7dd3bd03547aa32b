import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { ConfirmedContact } from '#/user/controllers/serviceTicket/ConfirmedContact'
import type { ServiceNode } from '#/user/models/autoService/ServiceNode'
import { buildServiceRequest, type ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import { openFirstStepOrSubOptions, openNextStep } from './openNextStep'

interface Order {
  customer: number
  clientId: string
  orderId: string
  orderDate: string
}

/**
 * Leads a customer who needs help with an order through the options, and creates the ticket at the end. All pages on this way
 * share one controller.
 */
export class AutoServiceController extends ChangeNotifier {
  /** The signed-in customer's code. */
  readonly customer: number
  /** The code of the order's owner: the customer or one of their companies. */
  readonly clientId: string
  readonly orderId: string
  readonly orderDate: string

  /** True while a ticket is being prepared, created and completed. */
  isLoadingTicket = false
  /** True while a ticket that exists gets its files and the customer's contact data. This may take minutes. */
  isCompletingTicket = false
  isLoadingDocument = false
  contact: ConfirmedContact = {}

  constructor({ customer, clientId, orderId, orderDate }: Order) {
    super()
    this.customer = customer
    this.clientId = clientId
    this.orderId = orderId
    this.orderDate = orderDate
  }

  onTapValidations = (option: ServiceNode, delivery?: string) =>
    openFirstStepOrSubOptions(this, buildServiceRequest(option, delivery))

  /** Opens the page for the next step. The `request` contains what the customer has entered so far. */
  onTapValidationsActions = (request: ServiceRequest) => openNextStep(this, request)
}

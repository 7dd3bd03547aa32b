/*
 * Lists the products of one delivery with dotted lines between them, then names a single seller
 * below. The seller is read from the last item, so the list should hold products of one seller. An
 * empty list renders nothing.
 */
import { Fragment } from 'react'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { DottedLine } from '#/core/components/DottedLine'
import { DeliveryItem, SoldBy } from './DeliveryItem'

type Props = {
  items: ItensProductResumeOrderModel[]
  /**
   * If false, the badge is left out even for items that have a `freeShipping` text. Only a
   * `warrantyId` of 0 counts as no warranty.
   */
  hasFreeShipping?: boolean
}

export const DeliveryItems = ({ items, hasFreeShipping = true }: Props) => (
  <>
    {items.map((item, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: a product may be listed twice, with and without a warranty
      <Fragment key={index}>
        {index > 0 && <DottedLine />}
        <DeliveryItem
          quantity={item.quantity}
          title={item.title}
          hasWarranty={item.warrantyId !== 0}
          freeShippingText={hasFreeShipping ? item.freeShipping : null}
          isKit={item.displaysShippingMessage}
        />
      </Fragment>
    ))}
    {items.length > 0 && <SoldBy seller={items.at(-1)?.marketplace?.companyName} />}
  </>
)

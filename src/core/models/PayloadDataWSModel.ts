/*
 * Turns the raw record of one payment into the fields that describe it on screen. The status
 * decides both colours through `classifyStatus`, and the brand code is looked up in the table of
 * card brands for its icon.
 */
import { findBrandByCode } from '#/core/models/cardBrands'
import { read } from '#/core/models/read'

export type PayloadDataWSModel = ReturnType<typeof PayloadDataWSModel.fromJson>

const colours = {
  refused: { messageColor: 'var(--red)', cardMessageColor: 'var(--info-red)' },
  approved: { messageColor: 'var(--green)', cardMessageColor: 'var(--info-green)' },
  waiting: { messageColor: 'var(--blue)', cardMessageColor: 'var(--info-blue)' },
}

/** One payment of a purchase. `paymentType` is "CC" for a credit card. */
export const PayloadDataWSModel = {
  fromJson(json: unknown) {
    const { text, code } = read(json)
    const status = text('status')
    const brandCode = text('brand', null)
    // Capitals are needed because the lookup compares exactly: "Visa" finds the icon 'visa' only
    // as "VISA".
    const { imageCard } = findBrandByCode(brandCode?.toUpperCase() ?? '')
    const { messageColor, cardMessageColor } = colours[classifyStatus(status)]
    return {
      paymentType: text('paymentType', null),
      lastFour: code('lastFour') || null,
      brand: brandCode,
      brandIcon: imageCard,
      status,
      message: text('message'),
      messageColor,
      cardMessageColor,
    }
  },
}

function classifyStatus(status: string): 'refused' | 'approved' | 'waiting' {
  // Any status not named in this function counts as waiting, so it is shown in blue.
  if (status === 'CANCELADO') return 'refused'
  const isApproved = status === 'APROVADO' || status === 'AUTORIZADO'
  return isApproved ? 'approved' : 'waiting'
}

import { read } from '#/core/models/read'

/** An exclusive price. It has a code of its own, and only customers who open the product with that code get the price. */
export const PplModel = {
  fromJson(json: unknown) {
    const { flag, text, decimal } = read(json)
    return {
      active: flag('ativo'),
      /** Tells the customer why the exclusive price doesn't apply. */
      errorMessage: text('msgError', null),
      isOutlet: flag('bitOutlet'),
      sitePrice: decimal('precoSite'),
      /** The end of the offer, as dd/MM/yyyy HH:mm:ss. */
      validity: text('validade', null),
    }
  },
}

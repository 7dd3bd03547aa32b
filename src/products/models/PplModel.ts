import { read } from '#/core/models/read'

/** An exclusive price. Only customers who open the product with its code get it. */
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

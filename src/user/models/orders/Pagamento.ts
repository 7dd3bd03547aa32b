import type { CardBrandIcon } from '#/core/models/cardBrands'
import { read } from '#/core/models/read'

export type Pagamento = ReturnType<typeof Pagamento.fromJson>

const brands: Record<string, CardBrandIcon> = {
  HC: 'hiper',
  EL: 'elo',
  VI: 'visa',
  AE: 'amex',
  DI: 'diners',
  MC: 'master',
  AU: 'aura',
}

/** One of an order's payments. */
export const Pagamento = {
  fromJson(json: unknown) {
    const { text, code, integer, decimal } = read(json)
    return {
      name: text('nomeExibicaoFormaPagamento'),
      /** "CC" card, "B" and "BP" billet, "PX" PIX, "CP" and "VA" voucher, "MA" agreed with a seller. */
      type: text('type'),
      installmentQuantity: integer('installmentQuantity'),
      /** "123.45" */
      installmentValue: code('installmentValue'),
      subTotal: decimal('subTotal'),
      freight: decimal('frete'),
      /** Of all products together. */
      warranties: decimal('garantiaEstendida'),
      discount: decimal('desconto'),
      voucher: decimal('valorVoucherCupom'),
      brand: brands[text('bandeira')] ?? 'default',
      /** Until when the PIX code can be paid: `extractTime` gives the hour. */
      pixExpiry: text('dataVencimentoPix'),
    }
  },
}

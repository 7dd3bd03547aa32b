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

export const Pagamento = {
  fromJson(json: unknown) {
    const { text, code: textOrNumber, integer, decimal } = read(json)
    return {
      name: text('nomeExibicaoFormaPagamento'),
      /** "CC": card. "B" or "BP": payment slip (boleto). "PX": PIX. "CP" or "VA": voucher. "MA": agreed with a salesperson. */
      type: text('type'),
      installmentQuantity: integer('installmentQuantity'),
      /** Usually a number such as "123.45". If the service sends another text, the order's page shows it unchanged. */
      installmentValue: textOrNumber('installmentValue'),
      subTotal: decimal('subTotal'),
      freight: decimal('frete'),
      /** The price of all extended warranties together. */
      warranties: decimal('garantiaEstendida'),
      discount: decimal('desconto'),
      voucher: decimal('valorVoucherCupom'),
      brand: brands[text('bandeira')] ?? 'default',
      /** The date and time at which the PIX code expires, for example "10/05/2026 14:30:00". */
      pixExpiry: text('dataVencimentoPix'),
    }
  },
}

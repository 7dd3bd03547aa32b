/*
 * Describes the pages and dialogs of the payment step: their parameters, titles, addresses, and
 * how their code is loaded. The types and the tables belong together, so a change of a page's
 * parameters starts in the type.
 */
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import type { DialogTable } from '#/routes/dialogs'
import type { NoParams, PageTable, Returns } from '#/routes/table'

export type PaymentPages = {
  Paymentpage: NoParams
  SelectInstallmentsPage: { card: CreditCartModel }
  SelectInstallmentsCvvPage: { card: CreditCartModel }
  CouponPage: NoParams
  CouponRulesPage: NoParams
}

export const paymentPages: PageTable<PaymentPages> = {
  Paymentpage: {
    title: 'Como você prefere pagar ?',
    address: '/carrinho/pagamento',
    load: () => import('.'),
    endsAtReload: true,
  },
  SelectInstallmentsPage: {
    title: 'Cartão de crédito selecionado',
    address: '/carrinho/pagamento/parcelas',
    // The address has no place for the card, so it can't restore this page by itself. Whoever
    // opens the page has to pass the whole `CreditCartModel`, and the same holds for the page of
    // the security code.
    load: () => import('.'),
    memoryOnly: ['card'],
    endsAtReload: true,
  },
  SelectInstallmentsCvvPage: {
    title: 'Cartão de crédito selecionado',
    address: '/carrinho/pagamento/codigo',
    load: () => import('.'),
    memoryOnly: ['card'],
    endsAtReload: true,
  },
  CouponPage: {
    title: 'Como você prefere pagar ?',
    address: '/carrinho/pagamento/cupons',
    load: () => import('.'),
    endsAtReload: true,
  },
  CouponRulesPage: {
    title: 'Regras Cupom',
    address: '/regras-dos-cupons',
    // The rules have an address outside the cart and their own import. Opening them doesn't load
    // the payment pages.
    load: () => import('./CouponRulesPage'),
  },
}

export type PaymentDialogs = {
  /** The dialog's result is true if the customer confirms that they want to use or remove a discount. */
  BottomDialogDiscount: {
    isPoints: boolean
    isRemove?: boolean
    errorMessage?: string
    /**
     * The balance and the discount are strings here, not numbers, so they can't be used for sums
     * as they are.
     */
    pointsData?: { saldo: string; pontosDisponiveis: string; valorDesconto: string }
  } & Returns<true>
  /** The dialog's result is true if the customer accepts the ordinary delivery instead of the express delivery. */
  WarningChangeShippingMethod: { shipping: number; days: number } & Returns<true>
}

export const paymentDialogs: DialogTable<PaymentDialogs> = {
  BottomDialogDiscount: {
    kind: 'dialog',
    load: () => import('#/checkout/components/payment/BottomDialogDiscount'),
  },
  WarningChangeShippingMethod: {
    kind: 'sheet',
    load: () => import('#/checkout/components/payment/WarningChangeShippingMethod'),
  },
}

/** The business has yet to name these: invented until then. */
export const storeContacts = {
  customerService: '(11) 4000-0100',
  sales: '(11) 4000-0200',
  /** Pages of the store's site. */
  financingPage: '/financiamento',
  consortiumPage: '/consorcio',
}

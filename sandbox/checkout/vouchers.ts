import { Hono } from 'hono'
import { findBuyer } from '../client/buyers'
import { formatTimestamp } from '../clock'

const DAY = 24 * 60 * 60 * 1000
const daysFromNow = (days: number) => new Date(Date.now() + days * DAY)

/** A credit that belongs to one customer or company. Its code can pay for one order. */
export interface Voucher {
  code: string
  /** The code of the customer or company. */
  owner: number
  /** Reais, or with `isPercent` a percentage of the products' value. */
  value: number
  isPercent?: boolean
  given?: Date
  ends?: Date
  /** The number of the order that it paid for. */
  order?: number
}

const validDates = { given: daysFromNow(-30), ends: daysFromNow(60) }

const vouchers: Voucher[] = [
  { code: 'VALE25', owner: 1001, value: 25, ...validDates },
  { code: 'VALETUDO', owner: 1001, value: 50_000, ...validDates },
  { code: 'VALE15PORCENTO', owner: 1001, value: 15, isPercent: true, ...validDates },
  { code: 'VALESEMDATA', owner: 1001, value: 5 },
  { code: 'VALEUSADO', owner: 1001, value: 10, ...validDates, order: 9_103_900 },
  { code: 'VALEVENCIDO', owner: 1001, value: 40, given: daysFromNow(-90), ends: daysFromNow(-5) },
  { code: 'VALEFORTE', owner: 2001, value: 80, ...validDates },
  { code: 'VALEPEDRA', owner: 2004, value: 30, ...validDates },
]

export const findVoucher = (code: string) => vouchers.find(voucher => voucher.code === code)

export const hasEnded = ({ ends }: Voucher) => !!ends && ends.getTime() < Date.now()

export function spendVoucher(code: string, order: number) {
  const voucher = findVoucher(code)
  if (voucher) voucher.order = order
}

export function returnVoucher(order: number) {
  for (const voucher of vouchers) if (voucher.order === order) voucher.order = undefined
}

/** Lists the vouchers of a customer. With `trazerTodos`, also those of their companies. */
export const customerVouchers = new Hono().get('/cliente/:customer/vales', c => {
  const code = Number(c.req.param('customer'))
  const companies = c.req.query('trazerTodos') === 'true' ? findBuyer(code)?.account.companies : undefined
  const codes = [code, ...(companies ?? []).map(({ codCliente }) => codCliente)]
  return c.json({ results: vouchers.filter(({ owner }) => codes.includes(owner)).map(toVoucherJson) })
})

function toVoucherJson(voucher: Voucher) {
  const { code, owner, value, isPercent, given, ends } = voucher
  const { name, document } = findBuyer(owner) ?? {}
  return {
    idValeCliente: code,
    codCliente: owner,
    nomeRazaoSocial: name,
    cpfCnpj: document,
    valorVale: value,
    porcentagem: isPercent ? value : 0,
    statusVale: getStatus(voucher),
    dataVale: given && formatTimestamp(given),
    dataValidade: ends && formatTimestamp(ends),
  }
}

function getStatus(voucher: Voucher) {
  if (voucher.order) return 'UTILIZADO'
  return hasEnded(voucher) ? 'VENCIDO' : 'LIBERADO PARA USO'
}

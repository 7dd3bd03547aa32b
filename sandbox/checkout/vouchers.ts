import { Hono } from 'hono'

const DAY = 24 * 60 * 60 * 1000
const daysFromNow = (days: number) => new Date(Date.now() + days * DAY).toISOString()

/** Vouchers by customer code; the number of a voucher is the code that pays with it. */
const vouchers: Record<string, object[]> = {
  1001: [
    voucher('VALE25', 25, 'LIBERADO PARA USO', 60),
    voucher('VALETUDO', 50_000, 'LIBERADO PARA USO', 60),
    voucher('VALE10', 10, 'UTILIZADO', -5),
  ],
}

function voucher(idValeCliente: string, valorVale: number, statusVale: string, daysLeft: number) {
  return { idValeCliente, valorVale, porcentagem: 0, statusVale, dataVale: daysFromNow(-30), dataValidade: daysFromNow(daysLeft) }
}

export const customerVouchers = new Hono().get('/cliente/:customer/vales', c => {
  const all = vouchers[c.req.param('customer')] ?? []
  const wantsAll = c.req.query('trazerTodos') === 'true'
  return c.json({ results: wantsAll ? all : all.filter(each => !('statusVale' in each && each.statusVale === 'UTILIZADO')) })
})

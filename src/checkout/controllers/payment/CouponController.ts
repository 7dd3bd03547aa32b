import { scope } from '#/appConfig/scope'
import { Loader } from '#/core/Loader'
import type { Result } from '#/core/models/Result'
import { showError, showInfo } from '#/core/OurSnackbar'
import { closePage } from '#/routes/stack'
import type { MyValleysDataModel } from '#/user/models/MyValleysDataModel'
import { getMyValleys as fetchVouchers } from '#/user/repository/valleys'
import type { CheckoutController } from '../CheckoutController'
import { setCoupon as sendCoupon } from '../operations/discounts'
import { loadTotals } from '../operations/resume'
import { getNoReplyMessage } from './getNoReplyMessage'

/** The page where the customer types the code of a coupon or picks one of their vouchers. */
export class CouponController extends Loader<MyValleysDataModel[]> {
  isApplying = false
  couponText = ''
  errorMessage = ''
  #sentCode = ''

  constructor(readonly page: string) {
    super(fetchVouchersOfBuyer)
  }

  /** The code that is being applied. If it is a voucher's, the page marks this voucher. */
  get selectedVoucherId() {
    return this.isApplying ? this.#sentCode : ''
  }

  get usableVouchers() {
    return this.value?.filter(({ status }) => status === 'LIBERADO PARA USO') ?? []
  }

  setCouponText = (text: string) => {
    this.couponText = text
    this.errorMessage = ''
    this.notifyListeners()
  }

  applyTypedCoupon = () => {
    const code = this.couponText.trim() // phones add a blank behind a word that they complete
    if (!code) return showError('Selecione um vale ou digite o cupom')
    return this.setCoupon(code)
  }

  applyVoucher = (id: string) => {
    this.couponText = ''
    return this.setCoupon(id)
  }

  /** Applies a coupon or a voucher and closes the page. If the service refuses the code, the page shows why. */
  setCoupon = (code: string) =>
    this.runWithFlag('isApplying', async () => {
      const { checkoutController: checkout } = scope
      const voucher = this.#findVoucher(code)
      this.#sentCode = voucher?.valleyId ?? code // the customer may have typed a voucher's code in lower case
      this.errorMessage = ''
      const reply = await sendCodeAndLoadTotals(checkout, this.#sentCode)
      const isApplied = checkout.hasVoucherOrCoupon
      if (!isApplied) {
        checkout.voucherCode = ''
        this.errorMessage = reply || (await getNoReplyMessage()) // the reply says why the service refuses the code
        return
      }
      checkout.isVoucher = !!voucher
      checkout.notifyListeners()
      showInfo(`${voucher ? 'Vale' : 'Cupom'} utilizado com sucesso`)
      closePage(this.page)
    })

  #findVoucher(code: string) {
    const typedCode = code.trim().toUpperCase()
    return this.value?.find(({ valleyId: voucherCode }) => voucherCode.toUpperCase() === typedCode)
  }
}

/** Sends the code of a coupon or a voucher. Returns the service's reply, or an empty text if none comes. */
async function sendCodeAndLoadTotals(checkout: CheckoutController, code: string) {
  try {
    return await sendCoupon(checkout, code) // also loads the totals, which show whether the code was applied
  } catch {
    await loadTotals(checkout).catch(() => undefined)
    return '' // no reply
  }
}

async function fetchVouchersOfBuyer(): Promise<Result<MyValleysDataModel[]>> {
  const { checkoutController: checkout, userController } = scope
  // The buyer may be a company. Then only the company's vouchers are valid, not those of the person who buys for it.
  const buyerId = checkout.deliveryChoice?.buyer ?? userController.user?.idClient
  return buyerId ? fetchVouchers(buyerId) : { value: [] }
}

import { scope } from '#/appConfig/scope'
import { Loader } from '#/core/Loader'
import type { Result } from '#/core/models/Result'
import { showError, showInfo } from '#/core/OurSnackbar'
import { closePage } from '#/routes/stack'
import type { MyValleysDataModel } from '#/user/models/MyValleysDataModel'
import { getMyValleys } from '#/user/repository/valleys'
import { setCoupon as sendCoupon } from '../operations/discounts'
import { loadTotals } from '../operations/resume'
import { getNoReplyMessage } from './getNoReplyMessage'

/** The page where the customer types the code of a coupon or picks one of their vouchers. */
export class CouponController extends Loader<MyValleysDataModel[]> {
  isApplying = false
  couponText = ''
  /** The code of the picked voucher while its request is running. Empty otherwise. */
  selectedVoucherId = ''
  errorMessage = ''

  constructor(readonly page: string) {
    super(fetchVouchersOfBuyer)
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
    if (!this.couponText) return showError('Selecione um vale ou digite o cupom')
    return this.setCoupon(this.couponText)
  }

  applyVoucher = async (id: string) => {
    this.selectedVoucherId = id // the page marks this voucher while its request is running
    this.couponText = ''
    await this.setCoupon(id)
    this.selectedVoucherId = ''
    this.notifyListeners()
  }

  /** Applies a coupon or a voucher and closes the page. If the service refuses the code, the page shows why. */
  setCoupon = (code: string) =>
    this.runWithFlag('isApplying', async () => {
      const { checkoutController: checkout } = scope
      const voucher = this.#findVoucher(code)
      this.errorMessage = ''
      // If the service refuses the code, the `reply` says why.
      const reply = await sendCoupon(checkout, voucher?.valleyId ?? code).catch(() => undefined)
      const isAnswerMissing = reply === undefined
      // Don't send the code again: the totals show whether it is in use.
      if (isAnswerMissing) await loadTotals(checkout).catch(() => undefined)
      const isApplied = checkout.hasVoucherOrCoupon
      if (!isApplied) {
        checkout.voucherCode = ''
        this.errorMessage = reply || (await getNoReplyMessage())
        return
      }
      checkout.isVoucher = !!voucher
      checkout.notifyListeners()
      showInfo(`${voucher ? 'Vale' : 'Cupom'} utilizado com sucesso`)
      closePage(this.page)
    })

  #findVoucher(code: string) {
    const { value: vouchers } = this
    const typedCode = code.trim().toUpperCase()
    return vouchers?.find(({ valleyId: voucherCode }) => voucherCode.toUpperCase() === typedCode)
  }
}

async function fetchVouchersOfBuyer(): Promise<Result<MyValleysDataModel[]>> {
  const { checkoutController: checkout, userController } = scope
  // For a company's order, load the company's vouchers (`valleys`). Those of the person who buys for it aren't valid.
  const buyer = checkout.deliveryChoice?.buyer ?? userController.user?.idClient
  return buyer ? getMyValleys(buyer) : { value: [] }
}

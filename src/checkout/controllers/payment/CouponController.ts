import { scope } from '#/appConfig/scope'
import { Loader } from '#/core/Loader'
import type { Result } from '#/core/models/Result'
import { showError, showInfo } from '#/core/OurSnackbar'
import { closePage } from '#/routes/stack'
import type { MyValleysDataModel } from '#/user/models/MyValleysDataModel'
import { getMyValleys } from '#/user/repository/valleys'
import { setCoupon } from '../operations/discounts'
import { loadTotals } from '../operations/resume'
import { getNoReplyMessage } from './getNoReplyMessage'

/** The page where the customer types the code of a coupon or picks one of their vouchers. */
export class CouponController extends Loader<MyValleysDataModel[]> {
  isApplying = false
  couponText = ''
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
    this.selectedVoucherId = id
    this.couponText = ''
    await this.setCoupon(id)
    this.selectedVoucherId = ''
    this.notifyListeners()
  }

  setCoupon = (code: string) =>
    this.runWithFlag('isApplying', async () => {
      const { checkoutController: checkout } = scope
      const voucher = this.#findVoucher(code)
      this.errorMessage = ''
      const reply = await setCoupon(checkout, voucher?.valleyId ?? code).catch(() => undefined)
      const isAnswerMissing = reply === undefined
      // Don't send the code again: the totals show whether it is in use.
      if (isAnswerMissing) await loadTotals(checkout).catch(() => undefined)
      if (!checkout.hasVoucherOrCoupon) {
        checkout.voucherCode = ''
        this.errorMessage = reply || (await getNoReplyMessage())
        return
      }
      checkout.isVoucher = !!voucher
      checkout.notifyListeners()
      showInfo(`${voucher ? 'Vale' : 'Cupom'} utilizado com sucesso`)
      closePage(this.page)
    })

  /** Ignores spaces around the code, and whether it is typed in capitals. */
  #findVoucher(code: string) {
    const typedCode = code.trim().toUpperCase()
    return this.value?.find(({ valleyId }) => valleyId.toUpperCase() === typedCode)
  }
}

/** If the order is for a company, these are the company's vouchers: those of its buyer aren't valid for it. */
async function fetchVouchersOfBuyer(): Promise<Result<MyValleysDataModel[]>> {
  const { checkoutController: checkout, userController } = scope
  const buyer = checkout.deliveryChoice?.buyer ?? userController.user?.idClient
  return buyer ? getMyValleys(buyer) : { value: [] }
}

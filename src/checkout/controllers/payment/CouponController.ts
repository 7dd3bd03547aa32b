import { scope } from '#/appConfig/scope'
import { Loaded } from '#/core/Loaded'
import type { Found } from '#/core/models/Found'
import { OurSnackbar } from '#/core/OurSnackbar'
import { closePage } from '#/routes/stack'
import type { MyValleysDataModel } from '#/user/models/MyValleysDataModel'
import { getMyValleys } from '#/user/repository/valleys'
import { setCoupon } from '../operations/discounts'
import { followTotals, loadTotals } from './loadTotals'
import { noReply } from './noReply'

/** Takes a coupon that the customer types, or one of their vouchers. */
export class CouponController extends Loaded<MyValleysDataModel[]> {
  isApplying = false
  couponText = ''
  /** The voucher that is being applied. */
  selectedVoucherId = ''
  errorMessage = ''

  constructor(readonly page: string) {
    super(vouchersOfBuyer)
  }

  get released() {
    return this.value?.filter(({ status }) => status === 'LIBERADO PARA USO') ?? []
  }

  type = (text: string) => {
    this.couponText = text
    this.errorMessage = ''
    this.notifyListeners()
  }

  applyTyped = () => {
    if (this.couponText) return this.setCoupon(this.couponText)
    OurSnackbar.snackBarOf(true, 'Selecione um vale ou digite o cupom')
  }

  applyVoucher = async (id: string) => {
    this.selectedVoucherId = id
    this.couponText = ''
    await this.setCoupon(id)
    this.selectedVoucherId = ''
    this.notifyListeners()
  }

  setCoupon = (code: string) =>
    this.during('isApplying', async () => {
      const { checkoutController: checkout } = scope
      const isVoucher = !!this.value?.some(({ valleyId }) => valleyId === code)
      this.errorMessage = ''
      checkout.voucherCode = code
      const reply = await setCoupon(checkout).catch(() => undefined)
      // not asked for again: the totals tell what came of it
      if (reply === undefined) await loadTotals(checkout).catch(() => undefined)
      else followTotals(checkout, 0)
      if (!checkout.hasVoucherOrCoupon) {
        checkout.voucherCode = ''
        this.errorMessage = reply || (await noReply())
        return
      }
      checkout.isVoucher = isVoucher
      checkout.notifyListeners()
      OurSnackbar.snackBarOf(false, `${isVoucher ? 'Vale' : 'Cupom'} utilizado com sucesso`)
      closePage(this.page)
    })
}

/** A company's cart takes none of its buyer's. */
async function vouchersOfBuyer(): Promise<Found<MyValleysDataModel[]>> {
  const { checkoutController: checkout, userController } = scope
  const buyer = checkout.choice?.buyer ?? userController.user?.idClient
  return buyer ? getMyValleys(buyer) : { value: [] }
}

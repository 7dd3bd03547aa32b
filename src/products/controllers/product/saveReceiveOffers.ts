/*
 * Checks the name and e-mail typed on the product page, then requests a stock alert for that
 * product. A fault found by `faultOf` is shown through `alertErrorMessage` and ends the attempt;
 * the outcome of the request is shown as a notice.
 */
import { validateEmail } from '#/core/functions/validators'
import { OurSnackbar } from '#/core/OurSnackbar'
import { stockAlert } from '#/core/repository/stockAlert'
import type { ProductDetailController } from './ProductDetailController'

/** Asks the store to write when the product is back. What was typed stays until the store has taken it. */
export async function saveReceiveOffers(page: ProductDetailController) {
  const { product, receiveOffers } = page
  const [name, email] = [page.alertName.value.trim(), page.alertEmail.value.trim()]
  // A second tap during the request ends here, before it can change the error text.
  if (!product || page.isSavingStockAlert) return
  page.alertErrorMessage = faultOf(name, email)
  // Also needed when the text is empty, so that an earlier error disappears.
  page.notifyListeners()
  if (page.alertErrorMessage) return

  await page.during('isSavingStockAlert', async () => {
    // A rejected request counts as false, so it leads to the same notice as a refusal.
    const isSaved = await stockAlert(email, product.productId, name, receiveOffers).catch(() => false)
    if (!isSaved) return OurSnackbar.snackBarOf(true, 'Falha ao enviar. Tente novamente')
    OurSnackbar.snackBarOf(false, 'Assim que o produto estiver em nosso estoque, entraremos em contato com você.')
    page.alertName.value = ''
    page.alertEmail.value = ''
  })
}

/**
 * Missing fields are reported before the format is checked, so `validateEmail` never gets an empty
 * text.
 */
function faultOf(name: string, email: string) {
  if (!name && !email) return 'Preencha os campos!'
  if (!name) return 'Preencha o nome!'
  if (!email) return 'Preencha o e-mail!'
  return validateEmail(email) ? '' : 'Informe um e-mail válido!'
}

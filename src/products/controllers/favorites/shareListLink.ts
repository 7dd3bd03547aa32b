import { showError } from '#/core/OurSnackbar'
import { Environment } from '#/core/settings'
import { shareOrCopy } from '#/platform/share'
import { shareList } from '#/user/repository/favorites'

/** Shares a link to a favourite list or to a kit of products. */
export async function shareListLink(listCode: number) {
  const path = await shareList(listCode)
  if (!path) return showError('Falha ao compartilhar lista')
  const pathWithoutSlash = path.replace(/^\//, '')
  await shareOrCopy(`${Environment.storeWebAddress}/${pathWithoutSlash}`)
}

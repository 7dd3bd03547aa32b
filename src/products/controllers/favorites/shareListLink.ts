import { showError } from '#/core/OurSnackbar'
import { Environment } from '#/core/settings'
import { shareOrCopy } from '#/platform/share'
import { shareList as fetchSharedPath } from '#/user/repository/favorites'

/** A kit of products is a list too, so this also shares kits. */
export async function shareListLink(listCode: number) {
  const path = await fetchSharedPath(listCode)
  if (!path) return showError('Falha ao compartilhar lista')
  const pathWithoutSlash = path.replace(/^\//, '')
  await shareOrCopy(`${Environment.storeWebAddress}/${pathWithoutSlash}`)
}

import { UserModel } from '#/core/models/UserModel'
import { get, path, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { MaxSizeImageException, UnknownException } from '#/core/utils/exceptions'
import { readOutcome } from './outcome'

/** Returns undefined only if there is no such customer. Throws if that is unclear, so that nobody is signed out by mistake. */
export async function getCustomer(code: number) {
  const answer = await get(Environment.urlClient, `${path`/cliente/v2/${code}`}?${Environment.parametersDefault}`)
  if (readOutcome(answer)?.response === false) return
  const customer = answer.isOk ? answer.read('results').object('value', UserModel.fromJson) : undefined
  if (customer?.idClient !== code) throw new UnknownException(`No record, status ${answer.status}`)
  return customer
}

const maxPhotoSize = 1024 * 1024

/** Returns true if the service accepted the photo. Throws if the photo is too large. */
export async function updateProfileImage(photo: File | undefined, code: number) {
  if (!photo) return false
  if (photo.size > maxPhotoSize) {
    throw new MaxSizeImageException('A foto selecionada é muito grande. O tamanho máximo é de 1MB')
  }
  const form = new FormData()
  form.append('foto', photo)
  const answer = await put(Environment.urlClient, path`/cliente/${code}/atualiza-foto`, form, { timeout: 60_000 }).catch(
    () => undefined,
  )
  return answer?.isOk ?? false
}

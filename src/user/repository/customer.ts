import { UserModel } from '#/core/models/UserModel'
import { get, path, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { MaxSizeImageException, UnknownException } from '#/core/utils/exceptions'
import { readOutcome } from './outcome'

/** Returns undefined if there is no such customer. Throws if the answer is unclear. */
export async function getCustomer(code: number) {
  const address = path`/cliente/v2/${code}`
  const answer = await get(Environment.urlClient, `${address}?${Environment.parametersDefault}`)
  if (!answer.isOk) throw new UnknownException(`Status ${answer.status}`)
  const isUnknownCustomer = readOutcome(answer)?.isAccepted === false
  if (isUnknownCustomer) return undefined
  const customer = answer.read('results').object('value', UserModel.fromJson)
  // throw if the record is missing or somebody else's, because returning undefined would sign the customer out
  if (customer?.idClient !== code) throw new UnknownException('No record')
  return customer
}

const maxPhotoSize = 1024 * 1024
const photoTimeout = 60_000

/** Returns true if the service accepted the photo. Throws only if the photo is too large. */
export async function updateProfileImage(photo: File, code: number) {
  if (photo.size > maxPhotoSize) {
    throw new MaxSizeImageException('A foto selecionada é muito grande. O tamanho máximo é de 1MB')
  }
  const form = new FormData()
  form.append('foto', photo)
  const request = put(Environment.urlClient, path`/cliente/${code}/atualiza-foto`, form, { timeout: photoTimeout })
  const answer = await request.catch(() => undefined)
  return !!answer?.isSuccess
}

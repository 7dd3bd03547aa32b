import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { MaxSizeImageException } from '#/core/utils/exceptions'
import { type FileSource, pickFile } from '#/platform/pickFile'
import { updateProfileImage } from '#/user/controllers/customerLoaders'

const failureText = 'Falha ao atualizar a foto do perfil'

export class PhotoController extends ChangeNotifier {
  isSending = false

  /** @param crop Lets the customer choose a part of the photo. Returns undefined if they give up. */
  constructor(readonly crop: (photo: File) => Promise<File | undefined>) {
    super()
  }

  /** Returns 'saved' or an error text for the customer. Undefined if they gave up or signed out. */
  async changePhoto(source: FileSource) {
    const { userController } = scope
    const code = userController.user?.idClient
    const photo = await pickFile(source)
    if (!photo || !code) return undefined // the customer has given up, or isn't signed in
    return this.runWithFlag('isSending', async () => {
      const croppedPhoto = await this.crop(photo)
      const isSameCustomer = userController.user?.idClient === code
      // without a cropped photo, the customer has given up: there is nothing to tell them
      if (!croppedPhoto || !isSameCustomer) return undefined
      return savePhoto(croppedPhoto, code)
    })
  }
}

async function savePhoto(photo: File, code: number): Promise<'saved' | { errorText: string }> {
  try {
    const isSaved = await updateProfileImage(photo, code)
    return isSaved ? 'saved' : { errorText: failureText }
  } catch (error) {
    return { errorText: error instanceof MaxSizeImageException ? error.message : failureText }
  }
}

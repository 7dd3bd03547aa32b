import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { MaxSizeImageException } from '#/core/utils/exceptions'
import { type FileSource, pickFile } from '#/platform/pickFile'
import { updateProfileImage } from '#/user/controllers/customerLoaders'

const failureText = 'Falha ao atualizar a foto do perfil'

export class PhotoController extends ChangeNotifier {
  isSending = false

  /** @param crop Lets the customer choose the part that is shown. */
  constructor(readonly crop: (photo: File) => Promise<File | undefined>) {
    super()
  }

  /** Gives what went wrong, in words for the customer; an empty text when nothing did, none when they thought better of it. */
  async changePhoto(source: FileSource) {
    const { userController } = scope
    const code = userController.user?.idClient
    const photo = await pickFile(source)
    if (!photo || !code) return
    return this.runWithFlag('isSending', async () => {
      const part = await this.crop(photo)
      if (!part || userController.user?.idClient !== code) return
      try {
        return (await updateProfileImage(part, code)) ? '' : failureText
      } catch (error) {
        return error instanceof MaxSizeImageException ? error.message : failureText
      }
    })
  }
}

import { Camera, Image } from 'lucide-react'
import { useEffect } from 'react'
import { useController } from '#/core/ChangeNotifier'
import type { FileSource } from '#/platform/pickFile'
import { type DialogProps, openDialog } from '#/routes/dialogs'
import { preloadPagesWhenIdle, push } from '#/routes/stack'
import type { NoParams } from '#/routes/table'
import { PhotoController } from '#/user/controllers/mySpace/PhotoController'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import styles from './PhotoSourceSheet.module.css'
import { useCloseOnCustomerChange } from './useCloseOnCustomerChange'

const choices: { source: FileSource; label: string; Icon: typeof Camera }[] = [
  { source: 'photo', label: 'Câmera', Icon: Camera },
  { source: 'pictures', label: 'Galeria', Icon: Image },
]

/**
 * Asks whether a new profile photo comes from the camera or the gallery. The sheet stays open until the photo is saved. If the
 * customer closes it before, the photo is sent all the same.
 */
export function PhotoSourceSheet({ close }: DialogProps<NoParams>) {
  const controller = useController(() => new PhotoController(photo => push('CropPhotoPage', { photo })))
  useCloseOnCustomerChange(close)
  useEffect(() => preloadPagesWhenIdle('CropPhotoPage'), [])

  async function changePhoto(source: FileSource) {
    const notice = prepareCustomerNotice()
    const result = await controller.changePhoto(source)
    if (!result) return // the customer has given up, or signed out
    if (result === 'saved') return close()
    const isSheetClosed = controller.isDisposed
    // a dialog would interrupt the customer, who may be typing on another page by now
    if (isSheetClosed) return notice.showError(result.errorText)
    const isFromCamera = source === 'photo'
    if (!isFromCamera) close() // otherwise the sheet stays open, so that the customer can take another photo at once
    void openDialog('WarningAlertDialog', { title: result.errorText, buttonText: 'Continuar' })
  }

  return (
    <div className={styles.sheet}>
      <span className={styles.handle} aria-hidden />
      <h2>Escolha uma opção</h2>
      <div className={styles.choices}>
        {choices.map(({ source, label, Icon }) => (
          <button key={source} type="button" disabled={controller.isSending} onClick={() => void changePhoto(source)}>
            <span className={styles.circle}>
              <Icon size={20} aria-hidden />
            </span>
            {label}
          </button>
        ))}
      </div>
      <p role="status">{controller.isSending && 'Enviando a foto...'}</p>
    </div>
  )
}

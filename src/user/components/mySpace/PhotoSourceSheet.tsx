import { Camera, Image } from 'lucide-react'
import { useEffect } from 'react'
import { useController } from '#/core/ChangeNotifier'
import type { FileSource } from '#/platform/pickFile'
import { type DialogProps, open } from '#/routes/dialogs'
import { preloadWhenIdle, push } from '#/routes/stack'
import type { NoParams } from '#/routes/table'
import { PhotoController } from '#/user/controllers/mySpace/PhotoController'
import styles from './PhotoSourceSheet.module.css'
import { useCloseOnSignOut } from './useCloseOnSignOut'

const choices: { source: FileSource; label: string; Icon: typeof Camera }[] = [
  { source: 'photo', label: 'Câmera', Icon: Camera },
  { source: 'pictures', label: 'Galeria', Icon: Image },
]

/** Where the new profile photo comes from. The sheet stays until the service has the photo. */
export function PhotoSourceSheet({ close }: DialogProps<NoParams>) {
  const controller = useController(() => new PhotoController(photo => push('CropPhotoPage', { photo })))
  useCloseOnSignOut(close)
  useEffect(() => preloadWhenIdle('CropPhotoPage'), [])

  async function change(source: FileSource) {
    const fault = await controller.changePhoto(source)
    if (fault === undefined) return
    // whoever takes photos can take the next one at once
    if (!fault || source === 'pictures') close()
    if (fault) void open('WarningAlertDialog', { title: fault, buttonText: 'Continuar' })
  }

  return (
    <div className={styles.sheet} aria-busy={controller.isSending}>
      <span className={styles.handle} aria-hidden />
      <h2>Escolha uma opção</h2>
      <div className={styles.choices}>
        {choices.map(({ source, label, Icon }) => (
          <button key={source} type="button" disabled={controller.isSending} onClick={() => void change(source)}>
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

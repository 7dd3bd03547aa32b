import { Camera, ChevronDown, File as FileIcon, Video } from 'lucide-react'
import { IconButton } from '#/core/components/IconButton'
import { type FileSource, pickFile } from '#/platform/pickFile'
import type { DialogProps } from '#/routes/dialogs'
import type { Returns } from '#/routes/table'
import styles from './UploadSheet.module.css'

export type UploadSheetParams = Returns<File | Promise<File | undefined>>

const choices: { source: FileSource; label: string; note?: string; Icon: typeof Camera }[] = [
  { source: 'photo', label: 'Câmera', Icon: Camera },
  { source: 'video', label: 'Câmera', note: 'Filmadora', Icon: Video },
  { source: 'files', label: 'Arquivos', Icon: FileIcon },
]

/**
 * Lets the customer take a photo, record a video or choose a file. Closes as soon as they have tapped one of the three. The file
 * doesn't exist yet, so the result of this dialog is a promise of it.
 */
export const UploadSheet = ({ close }: DialogProps<UploadSheetParams>) => (
  <div className={styles.sheet}>
    <header>
      <h2>Escolha uma opção</h2>
      <IconButton label="Fechar" onClick={() => close()}>
        <ChevronDown size={24} />
      </IconButton>
    </header>
    <div className={styles.choices}>
      {choices.map(({ source, label, note, Icon }) => (
        <button key={source} type="button" data-source={source} onClick={() => close(pickFile(source))}>
          <span className={styles.circle}>
            <Icon size={22} aria-hidden />
          </span>
          {label}
          {note && <small>{note}</small>}
        </button>
      ))}
    </div>
  </div>
)

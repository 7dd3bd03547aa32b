import { File as FileIcon, FileText, FileVideo, Trash2 } from 'lucide-react'
import { type ReactNode, useEffect, useState } from 'react'
import { IconButton } from '#/core/components/IconButton'
import { OurSnackbar } from '#/core/OurSnackbar'
import { open } from '#/routes/dialogs'
import styles from './Attachments.module.css'

type Props = {
  files: File[]
  onAdd: (file: File) => void
  onRemove: (file: File) => void
  /** How many at most. */
  limit?: number
  /** The size of a file at most. The page says so beforehand. */
  megabytes: number
  /** Endings in capitals; a film of the camera is always taken. Anything else by default. */
  accepts?: string[]
  /** What leads to the choice: an icon and a text. */
  children: ReactNode
}

/** The files that a customer sends with a message, and the way to more. */
export function Attachments({ files, onAdd, onRemove, megabytes, limit = Number.POSITIVE_INFINITY, accepts, children }: Props) {
  async function add() {
    const file = await open('showModalOptionUpload')
    if (!file) return
    const isAccepted = !accepts || accepts.includes(getFileEnding(file)) || file.type.startsWith('video/')
    if (!isAccepted) OurSnackbar.snackBarOf(true, `Aceitamos somente ${accepts.map(ending => `.${ending}`).join(', ')}`)
    else if (!file.size) OurSnackbar.snackBarOf(true, 'O arquivo está vazio')
    else if (file.size > megabytes * 1_000_000) OurSnackbar.snackBarOf(true, `O arquivo passa de ${megabytes} MB`)
    else onAdd(file)
  }

  return (
    <div className={styles.attachments}>
      {files.length > 0 && (
        <ul className={styles.files}>
          {files.map((file, position) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the same file may stand there twice
            <li key={`${position} ${file.name}`}>
              <Preview file={file} />
              <span className={styles.name}>{file.name}</span>
              <IconButton label={`Remover ${file.name}`} className={styles.remove} onClick={() => onRemove(file)}>
                <Trash2 size={20} />
              </IconButton>
            </li>
          ))}
        </ul>
      )}
      {files.length < limit && (
        <button type="button" className={styles.add} onClick={add}>
          {children}
        </button>
      )}
    </div>
  )
}

const getFileEnding = (file: File) => file.name.split('.').at(-1)!.toUpperCase()

const pictures = ['PNG', 'JPG', 'JPEG']
const icons: Record<string, typeof FileIcon> = { MP4: FileVideo, PDF: FileText, DOC: FileText, DOCX: FileText }

function Preview({ file }: { file: File }) {
  const ending = getFileEnding(file)
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    if (!pictures.includes(ending)) return
    const address = URL.createObjectURL(file)
    setAddress(address)
    return () => URL.revokeObjectURL(address)
  }, [file, ending])

  const Icon = icons[ending] ?? FileIcon
  return <span className={styles.preview}>{address ? <img src={address} alt="" /> : <Icon size={22} aria-hidden />}</span>
}

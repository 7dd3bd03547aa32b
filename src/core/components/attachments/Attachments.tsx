import { File as FileIcon, FileText, FileVideo, Trash2 } from 'lucide-react'
import { type ReactNode, useEffect, useState } from 'react'
import { IconButton } from '#/core/components/IconButton'
import { showError } from '#/core/OurSnackbar'
import { openDialog } from '#/routes/dialogs'
import styles from './Attachments.module.css'

type Props = {
  files: File[]
  onAdd: (file: File) => void
  onRemove: (file: File) => void
  maxFiles?: number
  /** The page must show this limit, because this component mentions it only after the customer has chosen a larger file. */
  maxMegabytes: number
  /** The accepted file extensions, in capitals. Videos are always accepted, and by default all files are. */
  accepts?: string[]
  /** The content of the button that adds a file: an icon and a text. */
  children: ReactNode
}

export function Attachments(props: Props) {
  const { files, onAdd, onRemove, maxMegabytes, maxFiles = Number.POSITIVE_INFINITY, accepts, children } = props

  async function pickAndAddFile() {
    const file = await openDialog('showModalOptionUpload') // lets the customer take a photo, record a video or choose a file
    if (!file) return
    const problem = findFileProblem(file)
    if (problem) showError(problem)
    else onAdd(file)
  }

  /** Returns a message if the file can't be sent, otherwise undefined. */
  function findFileProblem(file: File) {
    const isVideo = file.type.startsWith('video/')
    const isTypeAccepted = isVideo || !accepts || accepts.includes(getFileExtension(file))
    if (!isTypeAccepted) return `Aceitamos somente ${accepts.map(extension => `.${extension}`).join(', ')}`
    if (!file.size) return 'O arquivo está vazio'
    const isTooLarge = file.size > maxMegabytes * 1_000_000
    return isTooLarge ? `O arquivo passa de ${maxMegabytes} MB` : undefined
  }

  return (
    <div className={styles.attachments}>
      {files.length > 0 && (
        <ul className={styles.files}>
          {files.map((file, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the list may contain the same file twice
            <li key={`${index} ${file.name}`}>
              <Preview file={file} />
              <span className={styles.name}>{file.name}</span>
              <IconButton label={`Remover ${file.name}`} className={styles.remove} onClick={() => onRemove(file)}>
                <Trash2 size={20} />
              </IconButton>
            </li>
          ))}
        </ul>
      )}
      {files.length < maxFiles && (
        <button type="button" className={styles.add} onClick={pickAndAddFile}>
          {children}
        </button>
      )}
    </div>
  )
}

const getFileExtension = (file: File) => file.name.split('.').at(-1)!.toUpperCase()

const pictureExtensions = ['PNG', 'JPG', 'JPEG']
const icons: Record<string, typeof FileIcon> = { MP4: FileVideo, PDF: FileText, DOC: FileText, DOCX: FileText }

function Preview({ file }: { file: File }) {
  const extension = getFileExtension(file)
  const [pictureUrl, setPictureUrl] = useState<string>()
  useEffect(() => {
    if (!pictureExtensions.includes(extension)) return
    const url = URL.createObjectURL(file)
    setPictureUrl(url)
    return () => URL.revokeObjectURL(url)
  }, [file, extension])

  const Icon = icons[extension] ?? FileIcon
  return <span className={styles.preview}>{pictureUrl ? <img src={pictureUrl} alt="" /> : <Icon size={22} aria-hidden />}</span>
}

import { Pencil, UserRound } from 'lucide-react'
import { useState } from 'react'
import { open } from '#/routes/dialogs'
import styles from './ProfileImage.module.css'

/** The customer's photo and the way to another one. */
export function ProfileImage({ photo }: { photo: string }) {
  const [broken, setBroken] = useState('')
  return (
    <button
      type="button"
      className={styles.avatar}
      aria-label="Alterar foto do perfil"
      onClick={() => void open('PhotoSourceSheet')}
    >
      <span className={styles.circle}>
        {/* also seen until the photo has come */}
        <UserRound size={36} aria-hidden />
        {photo && photo !== broken && <img src={photo} alt="" onError={() => setBroken(photo)} />}
      </span>
      <span className={styles.badge}>
        <Pencil size={14} aria-hidden />
      </span>
    </button>
  )
}

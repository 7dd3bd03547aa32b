/*
 * Draws the profile picture as a button that opens the sheet for choosing a new one.
 */
import { Pencil, UserRound } from 'lucide-react'
import { useState } from 'react'
import { openDialog } from '#/routes/dialogs'
import styles from './ProfileImage.module.css'

export function ProfileImage({ photo }: { photo: string }) {
  // Holds the address that failed instead of a flag, so a new `photo` gets its own attempt while
  // the broken one stays hidden.
  const [brokenPhoto, setBrokenPhoto] = useState('')
  return (
    <button
      type="button"
      className={styles.avatar}
      aria-label="Alterar foto do perfil"
      onClick={() => void openDialog('PhotoSourceSheet')}
    >
      <span className={styles.circle}>
        {/* visible until the photo has loaded, or if there is none */}
        <UserRound size={36} aria-hidden />
        {photo && photo !== brokenPhoto && <img src={photo} alt="" onError={() => setBrokenPhoto(photo)} />}
      </span>
      <span className={styles.badge}>
        <Pencil size={14} aria-hidden />
      </span>
    </button>
  )
}

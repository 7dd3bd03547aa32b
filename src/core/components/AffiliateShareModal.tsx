import { Share2 } from 'lucide-react'
import { shareOrCopy } from '#/platform/share'
import styles from './AffiliateShareModal.module.css'
import { BusyButton } from './BusyButton'

/** A button, not a dialog. With it, an affiliate (a customer who earns money with links) shares a link to the store. */
export function AffiliateShareModal({ link }: { link: string }) {
  return (
    <BusyButton className={styles.bar} onClick={() => shareOrCopy(link)}>
      <Share2 size={20} aria-hidden />
      <span>Compartilhe e acelere suas vendas!</span>
    </BusyButton>
  )
}

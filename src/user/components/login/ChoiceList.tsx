/*
 * Draws the choices of a step as a list of buttons with an icon, a label and an optional detail.
 */
import { ChevronRight, type LucideIcon } from 'lucide-react'
import styles from './ChoiceList.module.css'

/**
 * Without a `key`, the label identifies the row, so labels must then differ within one list.
 */
type Choice = {
  Icon: LucideIcon
  label: string
  detail?: string
  /**
   * May be async: the list neither waits for the result nor uses it.
   */
  onClick: () => unknown
}

/** The options of a sign-in step. A tap on one of them opens another step. */
export function ChoiceList({ choices }: { choices: (Choice & { key?: string | number })[] }) {
  return (
    <ul className={styles.list}>
      {choices.map(({ key, Icon, label, detail, onClick }) => (
        <li key={key ?? label}>
          <button type="button" onClick={() => void onClick()}>
            <Icon size={24} aria-hidden />
            <span>
              <b>{label}</b>
              {detail && <small>{detail}</small>}
            </span>
            <ChevronRight size={20} aria-hidden />
          </button>
        </li>
      ))}
    </ul>
  )
}

import { ListRow } from '#/core/components/ListRow'
import styles from './DocumentRow.module.css'

type Props = {
  text: string
  /** What is said when there is nothing to open. */
  missing: string
  onTap?: false | (() => unknown)
}

/** "Para baixar o XML clique aqui". */
export const DocumentRow = ({ text, missing, onTap }: Props) =>
  onTap ? (
    <ListRow
      title={
        <span className={styles.text}>
          {text} <u>clique aqui</u>
        </span>
      }
      onClick={onTap}
    />
  ) : (
    <ListRow title={<span className={styles.text}>{missing}</span>} />
  )

import { ListRow } from '#/core/components/ListRow'
import styles from './DocumentRow.module.css'

type Props = {
  text: string
  /** Shown in place of `text` if there is no document to open. */
  missingText: string
  onTap?: false | (() => unknown)
}

/** A row with a link to a document ("Para baixar o XML clique aqui"), or with `missingText` if there is no document. */
export const DocumentRow = ({ text, missingText, onTap }: Props) =>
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
    <ListRow title={<span className={styles.text}>{missingText}</span>} />
  )

import { ListRow } from '#/core/components/ListRow'
import styles from './CardInfoData.module.css'

type Props = {
  title: string
  value: string
  /** Opens the page on which the value can be changed. */
  onClick?: () => unknown
}

/** A row with one value of the customer's data, such as their phone number. */
export const CardInfoData = ({ title, value, onClick }: Props) => (
  <ListRow
    title={
      <>
        <small className={styles.title}>{title}</small>
        {value}
      </>
    }
    onClick={onClick}
  />
)

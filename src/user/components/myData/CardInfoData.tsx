import { ListRow } from '#/core/components/ListRow'
import styles from './CardInfoData.module.css'

type Props = {
  title: string
  value: string
  /** Leads to where it can be changed. */
  onClick?: () => unknown
}

/** One of the customer's data below its name. */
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

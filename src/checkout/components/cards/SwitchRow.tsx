import { CustomSwitch } from '#/core/components/CustomSwitch'
import styles from './SwitchRow.module.css'

type Props = {
  label: string
  value: boolean
  /** If it returns false, the switch moves back. */
  onChange: (value: boolean) => unknown
}

export const SwitchRow = ({ label, value, onChange }: Props) => (
  <label className={styles.row}>
    <CustomSwitch label={label} value={value} onChange={onChange} />
    {label}
  </label>
)

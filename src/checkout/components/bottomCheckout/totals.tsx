import { Info } from 'lucide-react'
import type { ReactNode } from 'react'
import { IconButton } from '#/core/components/IconButton'
import { money } from '#/core/utils/money'
import { Amount } from '#/products/components/product/Amount'
import { push } from '#/routes/stack'
import styles from './totals.module.css'

// The lines that the bars at the foot of the checkout's pages are made of.

/** A name at the left, its value at the right. */
export const BottomLine = ({ label, children }: { label: ReactNode; children: ReactNode }) => (
  <div className={styles.line}>
    <span>{label}</span>
    {children}
  </div>
)

export const BottomQtdValueProducts = ({ count, value }: { count: number; value: number }) => (
  <BottomLine label={`Produtos (${count})`}>
    <b>{money(value)}</b>
  </BottomLine>
)

export const BottomSubTotalValueDeadline = ({ value }: { value: number }) => (
  <p className={styles.aside}>
    <b>ou {money(value)} à prazo</b>
  </p>
)

/** Never below zero. */
export const BottomTotalValue = ({ value }: { value: number }) => (
  <span className={styles.total}>
    <Amount value={Math.max(0, value)} />
  </span>
)

export const BottomTotalValueDeadline = ({ value }: { value: number }) => (
  <p className={styles.aside}>
    ou <b>{money(value)}</b> à prazo
  </p>
)

type InstallmentsProps = {
  count: number
  /** Of one instalment. */
  value: number
  highlight?: boolean
}

export const BottomQtdInstallments = ({ count, value, highlight = false }: InstallmentsProps) => (
  <p className={styles.aside} data-highlight={highlight}>
    em até <span className={styles.plan}>{`${count}x de ${money(value)}`}</span> sem juros
  </p>
)

/** Leads to the rules of the loyalty points. */
export const BottomKudoraInformation = () => (
  <IconButton label="Regras dos Kudora" className={styles.information} onClick={() => void push('KudoraRegulation')}>
    <Info size={14} />
  </IconButton>
)

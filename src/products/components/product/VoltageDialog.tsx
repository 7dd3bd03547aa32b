/*
 * Shows the chosen voltage in large type and asks whether to add the product to the cart. It adds
 * nothing itself: it only closes with the answer, and the code that opened it must act on that.
 */
import { X } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { IconButton } from '#/core/components/IconButton'
import type { DialogProps } from '#/routes/dialogs'
import type { Returns } from '#/routes/table'
import styles from './VoltageDialog.module.css'

/**
 * The answer is `true` or nothing. The cross and "Cancelar" both close without a value, so only
 * `true` counts as consent.
 */
export type VoltageDialogParams = Returns<true> & { voltage: string }

/** Asks the customer to confirm the voltage before they buy, because a wrong one destroys the machine. */
export function VoltageDialog({ voltage, close }: DialogProps<VoltageDialogParams>) {
  // Adds the unit only after a digit: "220" becomes "220V", while "220V" and "Bivolt" stay as they
  // are.
  const label = /\d$/.test(voltage) ? `${voltage}V` : voltage
  return (
    <>
      <header className={styles.head}>
        <h2>Confirmação de voltagem</h2>
        <IconButton label="Fechar" onClick={() => close()}>
          <X size={22} />
        </IconButton>
      </header>
      <div className={styles.body}>
        <p>Você escolheu um produto com tensão:</p>
        <strong className={styles.voltage}>{label}</strong>
        <p>Deseja adicionar ao carrinho ?</p>
        <ButtonBackgroundColorWidget tone="purchase" onClick={() => close(true)}>
          Adicionar
        </ButtonBackgroundColorWidget>
        <ButtonOutilneWidget onClick={() => close()}>Cancelar</ButtonOutilneWidget>
      </div>
    </>
  )
}

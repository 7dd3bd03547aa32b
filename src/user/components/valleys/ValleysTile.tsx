/*
 * Shows one voucher as a list item with its discount, state and code, and with its dates if it has
 * them. The button copies the code and then reports success in a dialog or failure in a message.
 */
import { Copy } from 'lucide-react'
import { showError } from '#/core/OurSnackbar'
import { copyText } from '#/platform/share'
import { openDialog } from '#/routes/dialogs'
import type { MyValleysDataModel } from '#/user/models/MyValleysDataModel'
import styles from './valleys.module.css'

/**
 * The keys must match the service's texts exactly, including capitals.
 */
const stateTexts: Record<string, string> = { 'LIBERADO PARA USO': 'Disponível', UTILIZADO: 'Utilizado' }

/** A voucher. The customer copies its code to use it in the cart. */
export function ValleysTile({ valley }: { valley: MyValleysDataModel }) {
  const { valleyId: voucherCode, date, expirationDate, discount, status } = valley
  // A status without an entry above counts as expired, and so does an unknown one. The text is
  // also the value of `data-state`, so a new wording changes that attribute too.
  const state = stateTexts[status] ?? 'Vencido'

  async function copyVoucherCode() {
    // The result decides what the customer is told, so it is awaited first.
    const isCopied = await copyText(voucherCode)
    if (isCopied) await openDialog('ConfirmationAlertDialog', { title: 'Código do vale copiado\ncom sucesso!' })
    else showError('Não foi possível copiar')
  }

  return (
    <li className={styles.voucher}>
      <dl>
        {date && (
          <div>
            <dt>Gerado em</dt>
            <dd>{date}</dd>
          </div>
        )}
        <div>
          <dt>Desconto</dt>
          <dd>
            <b>{discount}</b>
          </dd>
        </div>
        {expirationDate && (
          <div>
            <dt>Válido até</dt>
            <dd>{expirationDate}</dd>
          </div>
        )}
        <div>
          <dt>Situação</dt>
          <dd className={styles.state} data-state={state}>
            {state}
          </dd>
        </div>
      </dl>
      <div className={styles.code}>
        <span>Vale: {voucherCode}</span>
        <button type="button" onClick={() => void copyVoucherCode()} aria-label={`Copiar ${voucherCode}`}>
          <Copy size={18} aria-hidden />
          Copiar
        </button>
      </div>
    </li>
  )
}

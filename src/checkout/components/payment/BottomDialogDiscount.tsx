/*
 * Draws either a refusal, if there is an error message, or a question about points or a coupon.
 * The refusal returns early, so the confirming button never appears with it. The answer travels
 * through `close`: true from the confirming button, nothing from the buttons that close or cancel.
 * The dialog changes no discount itself, so its opener has to act on the answer.
 */
import { TicketPercent, X } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { DialogContent } from '#/core/components/DialogContent'
import { IconButton } from '#/core/components/IconButton'
import { KudoraMark } from '#/core/components/icons/KudoraMark'
import type { DialogProps, Dialogs } from '#/routes/dialogs'
import styles from './BottomDialogDiscount.module.css'

/**
 * The keys must equal `errorMessage` character for character. A caller that changes its wording
 * loses the specific title and gets the general one.
 */
const errorTitles: Record<string, string> = {
  'Kudora insuficientes': 'Você não possui Kudora suficientes.',
  'Kudora usados': 'Não é possível utilizar pontos em conjunto com o cupom. Desabilite o cupom, caso queira utilizar os pontos.',
  'Cupons usados': 'Não é possível utilizar cupom em conjunto com pontos. Desabilite os Kudora, caso queira utilizar o cupom.',
}

/** Asks before points are used or a discount is removed. With an `errorMessage`, tells why points or a coupon can't be used. */
export function BottomDialogDiscount(props: DialogProps<Dialogs['BottomDialogDiscount']>) {
  const { isPoints, isRemove = false, errorMessage = '', pointsData, close } = props
  const icon = isPoints ? <KudoraMark size={48} /> : <TicketPercent size={48} aria-hidden />

  // Trimming only decides whether there is a message at all: one made of spaces counts as none and
  // leads to the question. The title is looked up with the untrimmed text, so "Kudora usados"
  // finds its entry, while an unknown text falls back to the general title. Only "Kudora
  // insuficientes" adds the line about the minimum of 100.
  if (errorMessage.trim()) {
    return (
      <DialogContent icon={icon} title={errorTitles[errorMessage] ?? 'Não é possível aplicar desconto'}>
        {errorMessage === 'Kudora insuficientes' && (
          <p>
            Valor mínimo necessário = <b>100 Kudora</b>
          </p>
        )}
        <ButtonOutilneWidget onClick={() => close()}>Cancelar</ButtonOutilneWidget>
      </DialogContent>
    )
  }

  // Completes the label of the confirming button: with `isPoints` and `isRemove` it reads "Remover
  // Kudora".
  const name = isPoints ? 'Kudora' : 'Cupom'
  return (
    <>
      <IconButton label="Fechar" className={styles.close} onClick={() => close()}>
        <X size={22} />
      </IconButton>
      <DialogContent icon={icon} title={isPoints ? 'Meus Kudora' : 'Cupom de desconto'}>
        {isPoints && pointsData ? (
          <>
            <p>
              Você possui <b>{pointsData.saldo}</b> Kudora e pode utilizar nesta compra:
            </p>
            <p className={styles.points}>
              <KudoraMark size={24} />
              <b>{pointsData.pontosDisponiveis}</b>
            </p>
            <p>
              Valor calculado com base no preço dos produtos <b>Torvale</b> adicionados em seu carrinho
            </p>
            <hr className={styles.line} />
            <p>{isRemove ? 'Deseja remover seus pontos?' : 'Deseja utilizar seus pontos?'}</p>
            <p className={styles.sum}>
              <span>{pointsData.pontosDisponiveis} Kudora</span> <span>=</span>{' '}
              <span className={styles.value}>
                <b>{pointsData.valorDesconto}</b> <small>de desconto</small>
              </span>
            </p>
          </>
        ) : (
          <p>Deseja remover seu cupom de desconto?</p>
        )}
        <ButtonBackgroundColorWidget tone={isRemove ? 'danger' : 'purchase'} onClick={() => close(true)}>
          {isRemove ? 'Remover' : 'Utilizar'} {name}
        </ButtonBackgroundColorWidget>
      </DialogContent>
    </>
  )
}

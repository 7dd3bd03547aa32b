/*
 * Maps a refusal message to ready-made advice, built from one or more `Step` rows with an icon and
 * a text. The elements are created once, when the module loads, and the lookup hands out the same
 * ones each time. They hold no state or data of the order, so sharing them changes nothing on the
 * screen.
 */
import { CreditCard, KeyRound, Landmark, Phone, ReceiptText, Smartphone, Wallet } from 'lucide-react'
import type { ReactNode } from 'react'
import styles from './findRefusalAdvice.module.css'

/**
 * Shared by the advice for an invalid card and for an invalid PIN, as is the text below, so a
 * change shows up in both.
 */
const securityCodeText = 'O código de segurança foi digitado corretamente.'
const checkDataText = 'Tente novamente e adicione os dados do seu cartão, verificando se:'

/** What the customer can do about a refused card. The keys are the bank's messages in lower case. */
const adviceByMessage: Record<string, ReactNode> = {
  'limite insuficiente': (
    <Step icon={<Wallet size={28} />}>
      Por favor, verifique o limite do seu cartão ou tente usar <u>outro método de pagamento</u>.
    </Step>
  ),
  'cartão inválido': (
    <>
      <p>{checkDataText}</p>
      <Step icon={<CreditCard size={28} />}>O número do cartão e validade estão corretos.</Step>
      <Step icon={<KeyRound size={28} />}>{securityCodeText}</Step>
    </>
  ),
  'cartão expirado': (
    <Step icon={<CreditCard size={28} />}>
      Se quiser pagar com o mesmo cartão, entre em contato com o banco emissor e, caso ainda não tenha recebido o novo cartão com
      data de validade atualizada, se possível, solicite a 2ª via.
    </Step>
  ),
  'cartão sem desbloqueio': (
    <>
      <Step icon={<Smartphone size={28} />}>
        Acesse o aplicativo da instituição financeira ou do cartão e verifique se existe alguma compra com aprovação pendente.
      </Step>
      <Step icon={<Phone size={28} />}>
        Entre em contato por telefone com o SAC do cartão para descobrir o motivo do bloqueio.
      </Step>
      <Step icon={<ReceiptText size={28} />}>
        Caso constate que o bloqueio aconteceu por falta de pagamento, encontre formas de regularizar a situação. O banco é
        obrigado no mínimo a oferecer um parcelamento da fatura e voltar a liberar seu crédito conforme a quitação das parcelas.
      </Step>
      <Step icon={<Landmark size={28} />}>
        Ou caso seja um cartão de crédito novo que ainda não foi desbloqueado, geralmente o processo é simples, basta seguir as
        orientações do banco emissor do seu cartão e desbloquear seu cartão pelo aplicativo, por telefone ou no caixa eletrônico.
      </Step>
    </>
  ),
  'pin inválido': (
    <>
      <p>{checkDataText}</p>
      <Step icon={<KeyRound size={28} />}>{securityCodeText}</Step>
    </>
  ),
}

/**
 * Only the case of the message is ignored: 'Cartão Inválido' becomes 'cartão inválido' and is
 * found, but an extra space, a full stop or a missing accent makes it miss. A message without an
 * entry gives undefined, which React renders as nothing, so callers can test for it and show
 * something else.
 */
export const findRefusalAdvice = (message: string) => adviceByMessage[message.toLowerCase()]

/**
 * The advice above refers to `Step` while the module is still loading. That works because function
 * declarations are hoisted; as a `const` arrow function down here, it would throw at load.
 */
function Step({ icon, children }: { icon: ReactNode; children: ReactNode }) {
  // The icon is hidden from screen readers because the text says everything.
  return (
    <div className={styles.step}>
      <span aria-hidden>{icon}</span>
      <p>{children}</p>
    </div>
  )
}

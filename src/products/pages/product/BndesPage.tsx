/*
 * Lets a customer ask for a call about financing, and shows what became of the request. The
 * controller holds the fields, the sending state and the outcome; the page shows the form while
 * there is no outcome and the result otherwise. Because the form is unmounted meanwhile, the typed
 * text has to live in the controller to be there again after a failure. A failed request leads
 * back to the form, while a sent or unclear one closes the page.
 */
import { CircleCheck, CircleHelp, CircleX, Landmark } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { LoadWidget } from '#/core/components/LoadWidget'
import { TopBar } from '#/core/components/TopBar'
import { closeKeyboard } from '#/core/functions/closeKeyboard'
import { validateEmail, validatePhone } from '#/core/functions/validators'
import { getFieldMask, masks } from '#/core/utils/masks'
import { Block } from '#/products/components/product/Block'
import { type CallRequestOutcome, callRequestTexts } from '#/products/controllers/callRequest'
import { BndesController } from '#/products/controllers/product/BndesController'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import { usePageId } from '#/routes/PageStack'
import { closePage, goBack } from '#/routes/stack'
import { useBackHandler } from '#/routes/useBackHandler'
import styles from './BndesPage.module.css'
import texts from './texts.module.css'

/**
 * The form shares the page's controller and must not create its own, or the page would not see the
 * outcome.
 */
type Props = { controller: BndesController }

/** A form for customers who want a call from the store about financing the product. */
export function BndesPage({ product }: { product: ProductDetailModel }) {
  const controller = useController(() => new BndesController(product))
  const { outcome, isSending } = controller
  // Ignore the back key while the result is shown. After a failure, it would close the page, and what the customer has typed
  // would be lost. The button below the result returns to the form instead.
  useBackHandler(() => !!controller.outcome)

  // While an outcome is shown, the top bar gets null for onBack instead of undefined, in line with
  // the blocked back key. The veil lies over the form during sending, so the form stays mounted.
  return (
    <>
      <TopBar title="Financiamento" onBack={outcome ? null : undefined} />
      <main className={texts.page}>
        <Block className={styles.card}>
          {outcome ? <BndesResults outcome={outcome} onRetry={controller.clearOutcome} /> : <BndesForm controller={controller} />}
        </Block>
        {isSending && <LoadWidget isVeil message="Aguarde..." />}
      </main>
    </>
  )
}

function BndesForm({ controller }: Props) {
  const { name, phone, email } = controller
  return (
    <form
      noValidate
      onSubmit={event => {
        // Without this, the browser would submit the form itself and load a new document.
        event.preventDefault()
        // noValidate turns off the browser's own check and its bubbles, so the check has to be
        // started here. If a field is invalid, nothing is sent and the keyboard stays open.
        if (!event.currentTarget.checkValidity()) return
        closeKeyboard()
        void controller.sendBndes()
      }}
    >
      <Landmark className={styles.icon} size={40} strokeWidth={1.5} aria-hidden />
      <p>
        Condições especiais para financiamento no <b>Carnê ou BNDES</b>
      </p>
      <DefaultTextFormFild
        label="Nome completo"
        autoComplete="name"
        enterKeyHint="next"
        value={name}
        onChange={text => controller.setFields({ name: text })}
        validator={text => (text.trim() ? null : 'Digite seu nome completo')}
      />
      <DefaultTextFormFild
        label="Telefone"
        autoComplete="tel-national"
        enterKeyHint="next"
        inputMode="tel"
        mask={getFieldMask(masks.phone)}
        value={phone}
        onChange={text => controller.setFields({ phone: text })}
        validator={getPhoneError}
      />
      <DefaultTextFormFild
        label="E-mail"
        autoComplete="email"
        inputMode="email"
        value={email}
        onChange={text => controller.setFields({ email: text })}
        validator={getEmailError}
      />
      <ButtonBackgroundColorWidget type="submit">Enviar</ButtonBackgroundColorWidget>
      <ButtonOutilneWidget onClick={goBack}>Cancelar</ButtonOutilneWidget>
    </form>
  )
}

/**
 * The empty text is tested first, so that a customer who typed nothing is asked to fill in the
 * field and not told that the number is invalid.
 */
function getPhoneError(text: string) {
  if (!text) return 'Preencha esse campo!'
  return validatePhone(text) ? null : 'Telefone inválido.'
}

/**
 * Spaces around the address are ignored, and a text of nothing but spaces counts as empty.
 */
function getEmailError(text: string) {
  const email = text.trim()
  if (!email) return 'Preencha esse campo'
  return validateEmail(email) ? null : 'Informe um email válido.'
}

function BndesResults({ outcome, onRetry }: { outcome: CallRequestOutcome; onRetry: () => void }) {
  // The page is closed by its id because goBack would be stopped by the back handler, which is
  // active as long as there is an outcome.
  const page = usePageId()
  // Every outcome needs an entry in results, as there is no fallback. Only "failed" may return to
  // the form: after "unclear" the request may have arrived, and sending it again could cause a
  // second call.
  const { icon, text } = results[outcome]
  return (
    <div role="status">
      {icon}
      <p>{text}</p>
      <ButtonBackgroundColorWidget onClick={outcome === 'failed' ? onRetry : () => closePage(page)}>
        Fechar
      </ButtonBackgroundColorWidget>
    </div>
  )
}

/**
 * Must stand before results, which reads it as soon as the module is loaded.
 */
const { unclear } = callRequestTexts

const results = {
  sent: {
    icon: <CircleCheck className={styles.success} size={48} aria-hidden />,
    text: 'Olá! Recebemos sua solicitação e em breve retornaremos o contato.',
  },
  failed: {
    icon: <CircleX className={styles.failure} size={48} aria-hidden />,
    text: 'Ops! Seu formulário não foi enviado. Tente novamente dentro de instantes.',
  },
  unclear: { icon: <CircleHelp size={48} aria-hidden />, text: `${unclear.title} ${unclear.text}` },
}

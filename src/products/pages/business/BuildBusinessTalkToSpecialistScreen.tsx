/*
 * Collects a name and a phone number, sends them as a call request and then shows the outcome. The
 * fields live in the controller, which also does the sending; the screen only decides where the
 * outcome appears. If the form is still the top page, a result page opens, otherwise a short
 * notice tells the customer. The header with the close button is exported because the result page
 * uses it too.
 */
import { MessageCircle, Phone, X } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Form } from '#/core/components/Form'
import { IconButton } from '#/core/components/IconButton'
import { Panel } from '#/core/components/Panel'
import { TopBar } from '#/core/components/TopBar'
import { storeContacts } from '#/core/storeContacts'
import { getFieldMask, masks } from '#/core/utils/masks'
import {
  type KitToFinance,
  TalkToSpecialistController,
  validatePhoneField,
} from '#/products/controllers/business/TalkToSpecialistController'
import { callRequestTexts } from '#/products/controllers/callRequest'
import { usePageId } from '#/routes/PageStack'
import { closePage, goBack, push, replace, stack } from '#/routes/stack'
import { useBackHandler } from '#/routes/useBackHandler'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import styles from './BuildBusinessTalkToSpecialistScreen.module.css'

/** A form for customers who want a call from the store, to finance the `kit` or to talk to a specialist. */
export function BuildBusinessTalkToSpecialistScreen({ kit }: { kit?: KitToFinance }) {
  const controller = useController(() => new TalkToSpecialistController(kit))
  const { name, phone, sendForm } = controller
  // Identifies this very page in the stack, so that the code after the request can tell whether
  // it's still on top.
  const page = usePageId()
  // while the request is being sent, the customer can't go back: they would not learn whether the store will call
  useBackHandler(() => controller.isSending)

  async function sendFormAndShowResult() {
    // Prepared before the wait, so that the notice is tied to the moment of sending and not to
    // whatever has changed by the time the answer arrives.
    const notice = prepareCustomerNotice()
    const outcome = await sendForm()
    // Without an outcome there's nothing to tell: the form stays as it is and no page or notice
    // appears.
    if (!outcome) return
    const isFailed = outcome === 'failed'
    // An empty stack counts as having left too, since `undefined` differs from the id.
    const hasLeftPage = stack.top?.id !== page
    if (hasLeftPage) {
      // A result page would cover whatever the customer is looking at now, so only its title is
      // shown. An `unclear` outcome is reported as an error, just like `failed`.
      const { title } = callRequestTexts[outcome]
      if (outcome === 'sent') notice.showInfo(title)
      else notice.showError(title)
      // The form may still lie deeper in the stack. After `sent` or `unclear` it's removed, so
      // that going back doesn't lead to a form that was already submitted; after `failed` it's
      // kept for another attempt.
      if (!isFailed) closePage(page)
      return
    }
    // after a failure the form stays open below the result, so that the customer can send it again
    const openResult = isFailed ? push : replace
    // With `replace` the result takes the place of the form, so its back button leads to the page
    // from which the form was opened.
    void openResult('BuildBusinessResultTalkToSpecialistScreen', { outcome })
  }

  return (
    <>
      <CloseBar />
      <main className="cards">
        <Panel title="Nós ligamos pra você">
          <Form veilText="Abrindo Ticket..." submitLabel="Ligue pra mim" onSubmit={sendFormAndShowResult}>
            <DefaultTextFormFild
              label="Seu Nome"
              autoComplete="name"
              enterKeyHint="next"
              value={name}
              onChange={text => controller.setFields({ name: text })}
              validator={text => (text.trim() ? null : 'Preencha esse campo!')}
            />
            <DefaultTextFormFild
              label="Seu Telefone"
              autoComplete="tel-national"
              inputMode="tel"
              mask={getFieldMask(masks.phone)}
              value={phone}
              onChange={text => controller.setFields({ phone: text })}
              validator={validatePhoneField}
            />
          </Form>
        </Panel>
        <Panel title="Fale com a gente">
          <p className={styles.contacts}>
            <Phone size={20} aria-label="Telefone" />
            {storeContacts.customerService}
            <span className={styles.divider} />
            {storeContacts.customerService}
            <MessageCircle size={20} aria-label="WhatsApp" />
          </p>
        </Panel>
      </main>
    </>
  )
}

/**
 * The null `onBack` drops the usual back button; the cross does the same job through `goBack`.
 */
export const CloseBar = () => (
  <TopBar
    title="Fale com um especialista"
    onBack={null}
    actions={
      <IconButton label="Fechar" onClick={goBack}>
        <X size={24} />
      </IconButton>
    }
  />
)

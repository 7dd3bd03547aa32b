/*
 * Shows the feedback form to a signed-in customer and leads them on once the feedback has arrived.
 * The inputs write to a `FeedBackController` through `setFields`, and submitting the form runs
 * `sendAndLeavePage`. That function checks the fields, sends them, and then chooses between a
 * failure notice, the thank-you page and a quiet close. Another page may be on top by the time the
 * answer comes, so it compares page ids before leaving.
 */
import { useController } from '#/core/ChangeNotifier'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { DropdownButtonFormField } from '#/core/components/DropdownButtonFormField'
import { Form } from '#/core/components/Form'
import { Panel } from '#/core/components/Panel'
import type { UserModel } from '#/core/models/UserModel'
import { showError } from '#/core/OurSnackbar'
import { RatingInput } from '#/feedbackApp/components/RatingInput'
import { categories, FeedBackController } from '#/feedbackApp/controllers/FeedBackController'
import { hasNetwork } from '#/platform/network'
import { usePageId } from '#/routes/PageStack'
import { closePage, replaceAll, stack } from '#/routes/stack'
import { useBackHandler } from '#/routes/useBackHandler'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'

export const FeedbackAppPage = () => (
  <RequireSignIn title="Avalie o app" subject="a tela de avaliação">
    {user => <Feedback user={user} />}
  </RequireSignIn>
)

function Feedback({ user }: { user: UserModel }) {
  const controller = useController(() => new FeedBackController(user))
  const { rating, category, opinion, userName } = controller
  const pageId = usePageId()
  // the customer can't go back while the feedback is being sent, so that they learn whether it arrived
  useBackHandler(() => controller.isSending)

  async function sendAndLeavePage() {
    // Both values are read from the controller at the moment of the submit. The opinion may stay
    // empty, but a rating of 4 without a category stops here with "Escolha uma categoria".
    const { missingFieldsText, isSending } = controller
    if (missingFieldsText) return showError(missingFieldsText)
    // While a request is running, `sendFeedback` returns undefined, which the check of
    // `hasArrived` below would report as a failure. A second submit must therefore end here.
    if (isSending) return
    const notice = prepareCustomerNotice() // shows nothing if this customer signs out while the feedback is being sent
    const hasArrived = await controller.sendFeedback()
    // False means that neither the store's service nor the chat has answered. The controller keeps
    // the fields, so the customer can submit the same feedback again.
    if (!hasArrived) return notice.showError(await getFailureText())
    const hasOpenedOtherPage = stack.top?.id !== pageId
    if (hasOpenedOtherPage) {
      // don't cover the other page with the thank-you page: show only a notice, and close the feedback page in the background
      notice.showInfo('Avaliação enviada com sucesso')
      closePage(pageId)
    } else {
      void replaceAll('GreetingsPage')
    }
  }

  return (
    <main className="cards">
      <Panel title={`Olá, ${userName}, como está indo a sua experiência com o nosso aplicativo?`}>
        <Form submitLabel="Enviar Avaliação" veilText="Enviando avaliação..." onSubmit={sendAndLeavePage}>
          <RatingInput rating={rating} onChange={rating => controller.setFields({ rating })} />
          <DropdownButtonFormField
            label="Categoria"
            hint="Selecione uma categoria"
            items={categories.map(value => ({ value, label: value }))}
            value={category}
            onChange={category => controller.setFields({ category })}
          />
          <DefaultTextFormFild
            label="Digite a sua opinião"
            maxLines={5}
            maxLength={3000}
            value={opinion}
            onChange={opinion => controller.setFields({ opinion })}
          />
        </Form>
      </Panel>
    </main>
  )
}

/**
 * Checks the network only after a failed attempt, to choose between advice about the connection
 * and a plain request to try again.
 */
async function getFailureText() {
  const isOnline = await hasNetwork()
  return isOnline ? 'Não foi possível enviar. Tente novamente' : 'Verifique sua conexão com a Internet'
}

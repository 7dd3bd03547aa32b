/*
 * Asks the signed-in customer for a grade and a comment on a finished video call. The controller
 * holds both fields and sends them, while the page only remembers whether sending was tried, to
 * decide when a missing grade is marked. A successful send closes the page, and the cross in the
 * top bar leaves it without sending.
 */
import { X } from 'lucide-react'
import { useState } from 'react'
import { useController } from '#/core/ChangeNotifier'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Form } from '#/core/components/Form'
import { IconButton } from '#/core/components/IconButton'
import { Panel } from '#/core/components/Panel'
import { StarsForm } from '#/core/components/StarsForm'
import { TopBar } from '#/core/components/TopBar'
import type { UserModel } from '#/core/models/UserModel'
import { usePageId } from '#/routes/PageStack'
import { closePage, goBack } from '#/routes/stack'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { ServiceFeedbackController } from '#/user/controllers/schedules/ServiceFeedbackController'

/**
 * Only idMeet is used here, so the page also works when it is opened by its URL, where that is the
 * one parameter available.
 */
export const ServiceFeedbackPage = ({ idMeet }: { idMeet: string }) => (
  <RequireSignIn title="Avalie o atendimento" subject="a avaliação do atendimento" hasOwnBar>
    {user => <Feedback idMeet={idMeet} user={user} />}
  </RequireSignIn>
)

function Feedback({ idMeet, user }: { idMeet: string; user: UserModel }) {
  const controller = useController(() => new ServiceFeedbackController(idMeet))
  const { grade, comment } = controller
  const page = usePageId()
  // Keeps the stars from being marked as faulty before the customer has had a chance to choose.
  // After the first try, the mark goes as soon as a grade is set.
  const [hasTriedToSend, setTriedToSend] = useState(false)

  async function sendRatingAndClose() {
    // Set before the wait, so a missing grade is marked at once and whatever the outcome of
    // sending.
    setTriedToSend(true)
    const isSent = await controller.sendRating()
    // If sending didn't succeed, the page stays open and the controller still holds the grade and
    // comment. Closing by id affects this page even if another one has come on top during the
    // wait.
    if (isSent) closePage(page)
  }

  return (
    <>
      <TopBar
        title="Avalie o atendimento"
        onBack={null}
        actions={
          <IconButton label="Fechar" onClick={goBack}>
            <X size={28} />
          </IconButton>
        }
      />
      <main className="cards">
        <Panel title={`Olá, ${user.firstName.toUpperCase()} ! `}>
          <Form veilText="Enviando feedback..." submitLabel="Avaliar" onSubmit={sendRatingAndClose}>
            <p>Informe sua nota para o atendimento</p>
            <StarsForm
              label="Sua nota"
              stars={grade}
              isFaulty={hasTriedToSend && !grade}
              onChange={grade => controller.setFields({ grade })}
            />
            <DefaultTextFormFild
              label="Digite a sua opinião"
              maxLines={3}
              maxLength={135}
              value={comment}
              onChange={comment => controller.setFields({ comment })}
            />
          </Form>
        </Panel>
      </main>
    </>
  )
}

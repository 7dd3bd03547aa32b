/*
 * Turns the two flags of the page into one purpose, which picks the texts and tells the
 * `TicketCommentController` what to send. That controller also loads the ticket and holds the
 * message, the files and the state of sending. After a successful submit the page closes;
 * otherwise it stays open, and the cursor goes to the message field if the text is missing.
 */
import { CloudUpload } from 'lucide-react'
import { useRef } from 'react'
import { useController } from '#/core/ChangeNotifier'
import { Attachments } from '#/core/components/attachments/Attachments'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import { closeKeyboard } from '#/core/functions/closeKeyboard'
import type { UserModel } from '#/core/models/UserModel'
import { usePageId } from '#/routes/PageStack'
import { closePage } from '#/routes/stack'
import { useBackHandler } from '#/routes/useBackHandler'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { TicketHead } from '#/user/components/tickets/TicketHead'
import styles from '#/user/components/tickets/tickets.module.css'
import { shortenName } from '#/user/controllers/tickets/shortenName'
import { TicketCommentController } from '#/user/controllers/tickets/TicketCommentController'
import { TicketPlaceholder } from './TicketDetailPage'
import type { TicketsPages } from './table'

type Props = TicketsPages['TicketCommentPage']

/**
 * Used both for the limit given to `Attachments` and for the hint the customer reads, so the two
 * can't disagree.
 */
const maxMegabytes = 50

/**
 * Keyed by purpose, so a new purpose needs an entry here. Answering and reopening differ only in
 * the text shown while sending.
 */
const texts = {
  answer: { missingMessage: 'Informe sua mensagem', submit: 'Enviar Ticket', sending: 'Enviando comentário ...' },
  reopen: { missingMessage: 'Informe sua mensagem', submit: 'Enviar Ticket', sending: 'Reabrindo ticket ...' },
  finalize: { missingMessage: 'Informe o motivo do encerramento', submit: 'Finalizar Ticket', sending: 'Finalizando ticket ...' },
}

/** The form in which the customer answers, reopens or closes a ticket with a message. */
export const TicketCommentPage = (props: Props) => (
  <RequireSignIn title={`Ticket # ${props.ticketNumber}`} subject="seus tickets">
    {user => <Comment {...props} user={user} />}
  </RequireSignIn>
)

function Comment({ idTicket, isFinalize, isReopen, user }: Props & { user: UserModel }) {
  const messagePurpose = isReopen ? 'reopen' : 'answer'
  // Closing wins if both flags are set: `isFinalize` and `isReopen` together give 'finalize'. With
  // neither, the message is an ordinary answer.
  const purpose = isFinalize ? 'finalize' : messagePurpose
  // The purpose is handed over once, when the controller is created, together with the user and
  // the ticket id.
  const controller = useController(() => new TicketCommentController(user, idTicket, purpose))
  const { value: ticket, message, files, isMessageMissing, isSending } = controller
  // Needed to close exactly this page. The customer may go back while files are still being sent,
  // and by the time sending ends another page can be on top.
  const page = usePageId()
  // Lets the submit handler move the cursor to the message field.
  const field = useRef<HTMLTextAreaElement>(null)
  // Until the message has arrived, nobody can go back, because they wouldn't see whether it does. The files may take minutes, so
  // don't wait for them.
  useBackHandler(() => controller.isSendingMessage)
  // Covers a ticket that is loading, has failed to load or doesn't exist. It must stay below the
  // hooks, which have to run in the same order at every render.
  if (!ticket) return <TicketPlaceholder controller={controller} />

  // Two kinds of failure end up here. A missing message sends the cursor back to the field, which
  // also brings back the keyboard closed at the start. After another failure the page just stays
  // open. `isMessageMissing` is read from the controller again, because the constant above dates
  // from the render before the tap.
  async function sendMessageAndClose() {
    closeKeyboard()
    // Resolves only after the files are done as well, so a customer who stays sees the page close
    // at the very end. The back button is freed earlier, as soon as the message has arrived.
    const isSent = await controller.sendMessageAndFiles()
    if (isSent) closePage(page)
    else if (controller.isMessageMissing) field.current?.focus()
  }

  return (
    <main className="cards">
      <TicketHead ticket={ticket} status={isReopen ? 'Reabertura de Ticket' : undefined} />
      <Panel>
        {isFinalize && (
          <p className={`${styles.notice} ${styles.opening}`}>
            <b>Atenção!</b>
            <br />
            Você está prestes a encerrar este ticket, por favor preencha o campo abaixo com o motivo do encerramento.
          </p>
        )}
        <p className={styles.opening}>
          <b>Criado por: </b>
          {shortenName(user.newName)}
          <br />
          <b>Titulo: </b>
          {ticket.queue}
        </p>
        <DefaultTextFormFild
          ref={field}
          label="Sua mensagem aqui"
          maxLines={5}
          maxLength={215}
          value={message}
          error={isMessageMissing ? texts[purpose].missingMessage : null}
          onChange={message => controller.setFields({ message })}
        />
        {!isFinalize && (
          <Attachments
            files={files}
            maxMegabytes={maxMegabytes}
            onAdd={file => controller.setFields({ files: [...controller.files, file] })}
            onRemove={file => controller.setFields({ files: controller.files.filter(otherFile => otherFile !== file) })}
          >
            <span className={styles.attach}>
              <CloudUpload size={24} aria-hidden />
              Anexar Arquivos
              <small>Fotos, filmes e documentos de até {maxMegabytes} MB</small>
            </span>
          </Attachments>
        )}
        <ButtonBackgroundColorWidget onClick={sendMessageAndClose}>{texts[purpose].submit}</ButtonBackgroundColorWidget>
      </Panel>
      {isSending && <LoadWidget isVeil message={texts[purpose].sending} />}
    </main>
  )
}

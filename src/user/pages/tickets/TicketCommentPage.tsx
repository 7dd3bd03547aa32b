import { CloudUpload } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { Attachments } from '#/core/components/attachments/Attachments'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import { closeKeyboard } from '#/core/functions/closeKeyboard'
import type { UserModel } from '#/core/models/UserModel'
import { usePageId } from '#/routes/PageStack'
import { closePage, stack } from '#/routes/stack'
import { useBack } from '#/routes/useBack'
import { ForCustomer } from '#/user/components/ForCustomer'
import { TicketHead } from '#/user/components/tickets/TicketHead'
import styles from '#/user/components/tickets/tickets.module.css'
import { shortName } from '#/user/controllers/tickets/shortName'
import { TicketCommentController } from '#/user/controllers/tickets/TicketCommentController'
import { NoTicket, Outline } from './TicketDetailPage'
import type { TicketsPages } from './table'

type Props = TicketsPages['TicketCommentPage']

/** Answers a ticket, opens it again, or closes it. */
export const TicketCommentPage = (props: Props) => (
  <ForCustomer title={`Ticket # ${props.ticketNumber}`} subject="seus tickets">
    {user => (user.idClient === props.customer ? <Comment {...props} user={user} /> : <NoTicket />)}
  </ForCustomer>
)

function Comment({ idTicket, isFinalize, isReopen, user }: Props & { user: UserModel }) {
  const purpose = isFinalize ? 'finalize' : isReopen ? 'reopen' : 'answer'
  const controller = useController(() => new TicketCommentController(user, idTicket, purpose))
  const { ticket, message, files, isMessageMissing, isLoading, isSending, load } = controller
  const page = usePageId()
  // whoever leaves now would not learn whether it arrived
  useBack(() => controller.isSending)
  if (!ticket) return isLoading ? <Outline /> : <NoTicket onRetry={load} />

  async function send() {
    closeKeyboard()
    if ((await controller.send()) && page && stack.top?.id === page) closePage(page)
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
          {shortName(user.typePerson === 'F' ? user.name : user.buyerName)}
          <br />
          <b>Titulo: </b>
          {ticket.queue}
        </p>
        <DefaultTextFormFild
          label="Sua mensagem aqui"
          maxLines={5}
          maxLength={215}
          value={message}
          error={isMessageMissing ? (isFinalize ? 'Informe o motivo do encerramento' : 'Informe sua mensagem') : null}
          onChange={message => controller.change({ message })}
        />
        {!isFinalize && (
          <Attachments
            files={files}
            onAdd={file => controller.change({ files: [...controller.files, file] })}
            onRemove={file => controller.change({ files: controller.files.filter(each => each !== file) })}
          >
            <span className={styles.attach}>
              <CloudUpload size={24} aria-hidden />
              Anexar Arquivos
            </span>
          </Attachments>
        )}
        <ButtonBackgroundColorWidget onClick={send}>
          {isFinalize ? 'Finalizar Ticket' : 'Enviar Ticket'}
        </ButtonBackgroundColorWidget>
      </Panel>
      {isSending && (
        <LoadWidget
          isVeil
          message={isFinalize ? 'Finalizando ticket ...' : isReopen ? 'Reabrindo ticket ...' : 'Enviando comentário ...'}
        />
      )}
    </main>
  )
}

/*
 * Tells the customer why a review was rejected and offers to write it again. Text and video have
 * separate states and reasons, which are parsed into lists and shown as up to two sections. The
 * dialog ends through `close`: with `true` from the button at the bottom, without a value from the
 * header.
 */
import { MessageSquareWarning, VideoOff } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { SafeHtml } from '#/core/components/SafeHtml'
import { isRejected, type ReviewModel } from '#/products/models/ReviewModel'
import type { DialogProps } from '#/routes/dialogs'
import type { Returns } from '#/routes/table'
import styles from './assessments.module.css'
import { CloseHeader } from './CloseHeader'

export type RejectionReasonsParams = { review: ReviewModel } & Returns<true>

/** Shows why the store has rejected a review. Returns true if the customer wants to write it again. */
export function RejectionReasons({ review, close }: DialogProps<RejectionReasonsParams>) {
  const { statusTexto, statusVideo, motivoReprovacaoTexto, motivoReprovacaoVideo } = review
  // A part that isn't rejected gets an empty list even if it still carries a reason.
  // `parseRejectionReasons` is a `const` defined further down, which works because it is called
  // only during rendering, when the module has finished loading.
  const parts = [
    {
      title: 'MOTIVOS DO TEXTO',
      Icon: MessageSquareWarning,
      reasons: isRejected(statusTexto) ? parseRejectionReasons(motivoReprovacaoTexto) : [],
    },
    {
      title: 'MOTIVOS DO VÍDEO',
      Icon: VideoOff,
      reasons: isRejected(statusVideo) ? parseRejectionReasons(motivoReprovacaoVideo) : [],
    },
  ]
  // A part without reasons is left out together with its title.
  return (
    <div className={styles.dialog}>
      <CloseHeader title="AVALIAÇÃO REPROVADA" onClose={close} />
      {parts.map(
        ({ title, Icon, reasons }) =>
          reasons.length > 0 && (
            <section key={title}>
              <h3>{title}</h3>
              {reasons.map(reason => (
                <div key={reason} className={styles.reason}>
                  <Icon size={20} aria-hidden />
                  <SafeHtml html={reason} />
                </div>
              ))}
            </section>
          ),
      )}
      <ButtonBackgroundColorWidget onClick={() => close(true)}>Refazer avaliação</ButtonBackgroundColorWidget>
    </div>
  )
}

/** "<ul><li>Curto</li><li>Ofensivo</li></ul>" becomes `['Curto', 'Ofensivo']`. */
const parseRejectionReasons = (html: string) => [...html.matchAll(/<li>(.*?)<\/li>/g)].map(([, reason]) => reason!)

/*
 * Shows the form for one purchased product and decides what its button does. `Review` creates an
 * `AssessmentController` from the user, the purchase and the ratings controller of the previous
 * page. The fields draw their values, locks and errors from that controller and report changes
 * through `setFields`. `SendButton` derives its label from the stored statuses and the draft, then
 * either sends the review or first shows why it was rejected.
 */
import { useEffect, useRef } from 'react'
import { useController } from '#/core/ChangeNotifier'
import { BusyButton } from '#/core/components/BusyButton'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Panel } from '#/core/components/Panel'
import { StarsForm } from '#/core/components/StarsForm'
import { closeKeyboard } from '#/core/functions/closeKeyboard'
import type { UserModel } from '#/core/models/UserModel'
import styles from '#/products/components/assessments/assessments.module.css'
import { PurchasedProduct } from '#/products/components/assessments/PurchasedProduct'
import { Stars } from '#/products/components/product/more/Stars'
import { AssessmentController } from '#/products/controllers/assessments/AssessmentController'
import { isRejected, type ReviewStatus } from '#/products/models/ReviewModel'
import { openDialog } from '#/routes/dialogs'
import { useBackHandler } from '#/routes/useBackHandler'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import type { AssessmentsPages } from './table'

type Props = AssessmentsPages['NewAssessmentsPage']

/**
 * Used for the line about the video and, after "Avaliação", for the button. The `Record` type
 * demands a text for a status added later.
 */
const statusTexts: Record<ReviewStatus, string> = { AG: 'em análise', AP: 'aprovado', RE: 'reprovado' }

/** The customer's review of a product. They can write it, read it and, after a rejection, write it again. */
export const NewAssessmentsPage = (props: Props) => (
  <RequireSignIn title="Minhas Avaliações" subject="suas avaliações">
    {user => <Review {...props} user={user} />}
  </RequireSignIn>
)

function Review({ entry, controller: ratings, user }: Props & { user: UserModel }) {
  const controller = useController(() => new AssessmentController(user, entry, ratings))
  const { draft, errors, isTextLocked, isVideoLocked, isReplacingRejectedVideo } = controller
  // A first review has no `avaliacao`, so the status stays undefined and its line isn't drawn.
  const { statusVideo } = entry.avaliacao ?? {}
  // Passed as a function, so the handler reads `isSending` when it is called and not when the page
  // was drawn.
  useBackHandler(() => controller.isSending)
  const form = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: each try to send the review sets new `errors`
  useEffect(() => {
    // Runs after the fields have been drawn with their new errors, because `data-faulty` must
    // already be in the page. The first faulty field in page order gets the focus. If there is
    // none, as in a fresh form, nothing happens.
    form.current?.querySelector<HTMLElement>('[data-faulty="true"] :is(input, textarea)')?.focus()
  }, [errors])

  const tips = { textPoints: ratings.textReviewPoints, videoPoints: ratings.videoReviewPoints }
  return (
    <main className="cards">
      <Panel>
        <PurchasedProduct entry={entry} />
        <div ref={form} className={styles.form}>
          <p>
            <b>* </b>Quantas estrelas você daria?
          </p>
          {entry.avaliacao ? (
            <button type="button" className={styles.stars} onClick={showLockedStarsNotice}>
              <Stars score={draft.stars} size={28} />
            </button>
          ) : (
            <StarsForm
              label="Sua nota"
              stars={draft.stars}
              isFaulty={!!errors.stars}
              onChange={stars => controller.setFields({ stars })}
            />
          )}
          {errors.stars && (
            <p role="alert" className={styles.fault}>
              {errors.stars}
            </p>
          )}
          <DefaultTextFormFild
            label="Título, resuma a sua opinião"
            value={draft.title}
            disabled={isTextLocked}
            error={errors.title}
            onChange={title => controller.setFields({ title })}
          />
          <DefaultTextFormFild
            label="Conte-nos mais sobre o produto"
            maxLines={4}
            value={draft.text}
            disabled={isTextLocked}
            error={errors.text}
            onChange={text => controller.setFields({ text })}
          />
          <p className={styles.limit}>max | 3000</p>
          {statusVideo && !isReplacingRejectedVideo && (
            <p className={styles.state} data-status={statusVideo}>
              {statusTexts[statusVideo]}
            </p>
          )}
          <DefaultTextFormFild
            label="Adicionar vídeo"
            inputMode="url"
            value={draft.video}
            disabled={isVideoLocked}
            error={errors.video}
            onChange={video => controller.setFields({ video })}
          />
          <SendButton controller={controller} />
          <BusyButton className={styles.tips} onClick={() => openDialog('ReviewTips', tips)}>
            Veja dicas para escrever ótimas críticas
          </BusyButton>
        </div>
      </Panel>
    </main>
  )
}

function SendButton({ controller }: { controller: AssessmentController }) {
  // `buttonAction` is called without its controller below, so it must stay bound to it.
  const { purchase, draft, mustReadRejection, isTextLocked, isVideoLocked, buttonAction: validateAndSend } = controller
  const { avaliacao: review } = purchase
  const { statusTexto, statusVideo } = review ?? {}
  // Once the customer has read why their text or video was rejected, they can send a new one. They can also add a video to an
  // approved text. The button then shows no status, as for a first review.
  const isAnyPartRejected = isRejected(statusTexto) || isRejected(statusVideo)
  // Needs a stored review to compare with. If its text is approved and it has no video, typing an
  // address makes this true.
  const hasChangedVideo = !!review && draft.video !== review.urlVideo
  // An unread rejection takes precedence: until the customer has seen the reasons, the status
  // stays and the button leads to them.
  const isNewVersion = (isAnyPartRejected || hasChangedVideo) && !mustReadRejection
  // an approved text doesn't make the whole review approved while the store is still checking its video
  const isVideoPending = statusTexto === 'AP' && statusVideo === 'AG'
  // With an approved text and a video under review, the label is "Avaliação em análise". With both
  // approved, it is "Avaliação aprovado".
  const reviewStatus = isVideoPending ? statusVideo : statusTexto
  // Without a status, the label becomes "Enviar avaliação" and `data-status` is left out. A first
  // review gets there too, as it has no status at all.
  const status = isNewVersion ? undefined : reviewStatus
  const sendLabel = status ? `Avaliação ${statusTexts[status]}` : 'Enviar avaliação'

  async function sendReviewOrShowRejection() {
    closeKeyboard()
    if (!mustReadRejection) return validateAndSend()
    // The `!` relies on `mustReadRejection` being true only for a stored review.
    const wantsToRewrite = await openDialog('RejectionReasons', { review: review! })
    // Any other way of closing the dialog changes nothing here, so the next click opens the
    // reasons again.
    if (wantsToRewrite) controller.startRewritingRejectedReview()
  }

  // The button is disabled only if both parts are locked. With an approved text but an open video
  // field it must stay usable, or a video could not be added.
  return (
    <ButtonBackgroundColorWidget
      className={styles.button}
      data-status={status}
      disabled={isTextLocked && isVideoLocked}
      onClick={sendReviewOrShowRejection}
    >
      {mustReadRejection ? 'Ver motivos de reprovação' : sendLabel}
    </ButtonBackgroundColorWidget>
  )
}

/**
 * Opened by the stars of a stored review. These are a plain button in place of `StarsForm`, since
 * the score can be chosen only in a first review.
 */
const showLockedStarsNotice = () =>
  void openDialog('WarningAlertDialog', { title: 'Ops! A nota já foi aprovada', buttonText: 'Fechar' })

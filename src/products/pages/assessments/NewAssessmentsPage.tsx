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
import type { ReviewStatus } from '#/products/models/ReviewModel'
import { open } from '#/routes/dialogs'
import { useBack } from '#/routes/useBack'
import { ForCustomer } from '#/user/components/ForCustomer'
import type { AssessmentsPages } from './table'

type Props = AssessmentsPages['NewAssessmentsPage']

const words: Record<ReviewStatus, string> = { AG: 'em análise', AP: 'aprovado', RE: 'reprovado' }

/** The customer's review of a product: to be written, looked at, or done again. */
export const NewAssessmentsPage = (props: Props) => (
  <ForCustomer title="Minhas Avaliações" subject="suas avaliações">
    {user => <Review {...props} user={user} />}
  </ForCustomer>
)

function Review({ entry, controller: ratings, user }: Props & { user: UserModel }) {
  const controller = useController(() => new AssessmentController(user, entry, ratings))
  const { written, faults, areWordsSettled, isVideoSettled, isVideoRedone } = controller
  const { statusVideo } = entry.avaliacao ?? {}
  useBack(() => controller.isSending)
  const form = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: each try finds its own
  useEffect(() => {
    form.current?.querySelector<HTMLElement>('[data-faulty="true"] :is(input, textarea)')?.focus()
  }, [faults])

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
            <button type="button" className={styles.stars} onClick={sayThatStarsStay}>
              <Stars score={written.stars} size={28} />
            </button>
          ) : (
            <StarsForm
              label="Sua nota"
              stars={written.stars}
              isFaulty={!!faults.stars}
              onChange={stars => controller.change({ stars })}
            />
          )}
          {faults.stars && (
            <p role="alert" className={styles.fault}>
              {faults.stars}
            </p>
          )}
          <DefaultTextFormFild
            label="Título, resuma a sua opinião"
            value={written.title}
            disabled={areWordsSettled}
            error={faults.title}
            onChange={title => controller.change({ title })}
          />
          <DefaultTextFormFild
            label="Conte-nos mais sobre o produto"
            maxLines={4}
            value={written.text}
            disabled={areWordsSettled}
            error={faults.text}
            onChange={text => controller.change({ text })}
          />
          <p className={styles.limit}>max | 3000</p>
          {statusVideo && !isVideoRedone && (
            <p className={styles.state} data-status={statusVideo}>
              {words[statusVideo]}
            </p>
          )}
          <DefaultTextFormFild
            label="Adicionar vídeo"
            inputMode="url"
            value={written.video}
            disabled={isVideoSettled}
            error={faults.video}
            onChange={video => controller.change({ video })}
          />
          <SendButton controller={controller} />
          <BusyButton className={styles.tips} onClick={() => open('ReviewTips', tips)}>
            Veja dicas para escrever ótimas críticas
          </BusyButton>
        </div>
      </Panel>
    </main>
  )
}

function SendButton({ controller }: { controller: AssessmentController }) {
  const { entry, isRejected, areWordsSettled, isVideoSettled, buttonAction } = controller
  const { avaliacao: review } = entry
  // after a refusal the customer can send the review again, so the button is that of a new one
  const isSentAgain = review?.statusTexto === 'RE' && !isRejected
  const status = isSentAgain ? undefined : review?.statusTexto
  const sendLabel = status ? `Avaliação ${words[status]}` : 'Enviar avaliação'

  async function act() {
    closeKeyboard()
    if (!isRejected || !review) return buttonAction()
    if (await open('RejectionReasons', { review })) controller.redo()
  }

  return (
    <ButtonBackgroundColorWidget
      className={styles.button}
      data-status={status}
      disabled={areWordsSettled && isVideoSettled}
      onClick={act}
    >
      {isRejected ? 'Ver motivos de reprovação' : sendLabel}
    </ButtonBackgroundColorWidget>
  )
}

const sayThatStarsStay = () => void open('WarningAlertDialog', { title: 'Ops! A nota já foi aprovada', buttonText: 'Fechar' })

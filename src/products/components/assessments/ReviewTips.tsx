/*
 * Explains to the customer what a review must fulfil and, if the configuration enables it, how
 * many points it earns. Closing the dialog returns no value.
 */
import { Data } from '#/appConfig/Data'
import type { DialogProps } from '#/routes/dialogs'
import styles from './assessments.module.css'
import { CloseHeader } from './CloseHeader'

/**
 * Both numbers are required even when the configuration hides the points, because the dialog
 * itself decides whether to show them.
 */
export type ReviewTipsParams = { textPoints: number; videoPoints: number }

export const ReviewTips = ({ textPoints, videoPoints, close }: DialogProps<ReviewTipsParams>) => (
  <div className={styles.dialog}>
    <CloseHeader title="Dicas de avaliação" onClose={close} />
    <h3>Requisitos para avaliação</h3>
    <p>Faça uma avaliação exclusivamente do produto. Não utilize esse campo para avaliar a entrega.</p>
    <ul>
      <li>O vídeo deve conter no mínimo 30 segundos</li>
      <li>
        O título do vídeo deve ser: <b>Nome do produto avaliado - Torvale.</b>
      </li>
      <li>Coloque o link do produto na descrição do vídeo no Youtube.</li>
    </ul>
    {Data.genericConfig.habilitaKudoraDeCliente && (
      <>
        <h3>Pontuação:</h3>
        <ul>
          <li>Avaliação escrita: {textPoints} pontos</li>
          <li>Avaliação em vídeo: {videoPoints} pontos</li>
        </ul>
      </>
    )}
  </div>
)

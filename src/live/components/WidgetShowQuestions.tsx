/*
 * Lists a question's answers as numbered buttons and passes the key of the tapped one to the
 * controller. The choice is kept there, not here, so it outlives this component.
 */
import type { UserModel } from '#/core/models/UserModel'
import type { LivePageController } from '#/live/controllers/LivePageController'
import type { LiveQuestionModel } from '#/live/models/LiveQuestionModel'
import styles from './live.module.css'

type Props = { controller: LivePageController; question: LiveQuestionModel; user: UserModel }

/** A question to the viewers of a live sale. They can choose one of its answers, and only once. */
export function WidgetShowQuestions({ controller, question, user }: Props) {
  // The controller records the choice before it saves it, so the buttons lock at once. If saving
  // fails it deletes the entry, and they unlock.
  const chosenAnswer = controller.chosenAnswers.get(question.id)
  return (
    <section className={styles.question}>
      <h2>{question.title}</h2>
      <ol>
        {question.answers.map(({ key, text }, position) => (
          <li key={key}>
            <button
              type="button"
              aria-pressed={key === chosenAnswer}
              disabled={!!chosenAnswer}
              onClick={() => controller.answerQuestion(question, key, user)}
            >
              <b>{position + 1}</b>
              {text}
            </button>
          </li>
        ))}
      </ol>
    </section>
  )
}

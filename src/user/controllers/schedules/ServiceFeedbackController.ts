import { ChangeNotifier } from '#/core/ChangeNotifier'
import { showError } from '#/core/OurSnackbar'
import { wait } from '#/platform/wait'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import { setRateCustomer } from '#/user/repository/schedules'

/** Milliseconds in which the customer can read the notice before the page closes. */
const readingTime = 2000

/** The customer's rating of a video call. */
export class ServiceFeedbackController extends ChangeNotifier {
  /** 1 to 5, or 0 if the customer hasn't chosen one yet. */
  grade = 0
  comment = ''
  isSending = false

  constructor(readonly idMeet: string) {
    super()
  }

  setFields(changes: Partial<Pick<ServiceFeedbackController, 'grade' | 'comment'>>) {
    Object.assign(this, changes)
    this.notifyListeners()
  }

  /** Returns true if the rating is saved, after a pause in which the customer can read the confirmation. */
  sendRating = () =>
    this.runWithFlag('isSending', async () => {
      if (!this.grade) {
        showError('Toque nas estrelas para avaliar')
        return false
      }
      const notice = prepareCustomerNotice()
      const outcome = await setRateCustomer(this.idMeet, this.grade, this.comment).catch(() => undefined)
      if (!outcome?.isAccepted) {
        notice.showError('Falha ao salvar feedback')
        return false
      }
      notice.showInfo('Feedback enviado com sucesso')
      await wait(readingTime)
      return true
    })
}

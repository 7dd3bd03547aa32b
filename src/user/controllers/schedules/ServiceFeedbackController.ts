import { ChangeNotifier } from '#/core/ChangeNotifier'
import { OurSnackbar } from '#/core/OurSnackbar'
import { wait } from '#/platform/wait'
import { noticeForCurrentCustomer } from '#/user/controllers/noticeForCurrentCustomer'
import { setRateCustomer } from '#/user/repository/schedules'

const readingTime = 2000

/** The customer's word on a talk. */
export class ServiceFeedbackController extends ChangeNotifier {
  /** 1 to 5; 0 while none is chosen. */
  grade = 0
  comment = ''
  isSending = false

  constructor(readonly idMeet: string) {
    super()
  }

  setFields(written: Partial<Pick<ServiceFeedbackController, 'grade' | 'comment'>>) {
    Object.assign(this, written)
    this.notifyListeners()
  }

  /** Whether the store has it, after the customer has had time to read so. */
  send = () =>
    this.runWithFlag('isSending', async () => {
      if (!this.grade) {
        OurSnackbar.snackBarOf(true, 'Toque nas estrelas para avaliar')
        return false
      }
      const notice = noticeForCurrentCustomer()
      const isSaved = !!(await setRateCustomer(this.idMeet, this.grade, this.comment))?.response
      notice(!isSaved, isSaved ? 'Feedback enviado com sucesso' : 'Falha ao salvar feedback')
      if (isSaved) await wait(readingTime)
      return isSaved
    })
}

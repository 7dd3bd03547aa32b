import { ValueNotifier } from '#/core/ChangeNotifier'

export interface SnackbarAction {
  label: string
  run: () => unknown
}

interface Message {
  text: string
  isError: boolean
  seconds: number
  action?: SnackbarAction
}

/**
 * `seconds` is the shortest time for which the notice is visible. It stays longer if its text takes longer to read. Therefore a
 * notice that offers to undo something needs a short text: otherwise its button is still there when it is too late to undo.
 */
export type SnackbarOptions = Partial<Pick<Message, 'seconds' | 'action'>>

/** The shortest time for which a notice is visible if its caller sets no other. */
export const defaultSeconds = 4

const charactersReadPerSecond = 15
/** The longest time for which a notice stays only because of its long text. */
const maxReadingSeconds = 15

/** The notice that `SnackbarHost` shows above the page. Undefined while there is none. */
export const snackbarMessage = new ValueNotifier<Message | undefined>(undefined)

let hideTimer: ReturnType<typeof setTimeout> | undefined

export const OurSnackbar = {
  /** Shows a notice for as long as it takes to read. A newer notice replaces it. */
  snackBarOf(isError: boolean, text: string, { seconds: minSeconds = defaultSeconds, action }: SnackbarOptions = {}) {
    const readingSeconds = Math.min(text.length / charactersReadPerSecond, maxReadingSeconds)
    const seconds = Math.max(minSeconds, readingSeconds)
    clearTimeout(hideTimer)
    snackbarMessage.value = { text, isError, seconds, action }
    hideTimer = setTimeout(() => {
      snackbarMessage.value = undefined
    }, seconds * 1000)
  },
}

type Notice = [text: string, options?: SnackbarOptions]

export const showError = (...notice: Notice) => OurSnackbar.snackBarOf(true, ...notice)
export const showInfo = (...notice: Notice) => OurSnackbar.snackBarOf(false, ...notice)

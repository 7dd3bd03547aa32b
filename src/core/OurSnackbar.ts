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

export type SnackbarOptions = Partial<Pick<Message, 'seconds' | 'action'>>

/** How long a notice is visible if its caller sets no other time. */
export const defaultSeconds = 4

/** The notice that `SnackbarHost` shows above the page. Undefined while there is none. */
export const snackbarMessage = new ValueNotifier<Message | undefined>(undefined)

let hideTimer: ReturnType<typeof setTimeout> | undefined

export const OurSnackbar = {
  /** Shows a short notice for some seconds. A newer notice replaces it. */
  snackBarOf(isError: boolean, text: string, { seconds = defaultSeconds, action }: SnackbarOptions = {}) {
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

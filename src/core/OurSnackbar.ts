import { ValueNotifier } from '#/core/ChangeNotifier'

export interface SnackbarAction {
  label: string
  run: () => unknown
}

interface Message {
  text: string
  isError: boolean
  action?: SnackbarAction
}

/** What `SnackbarHost` shows, until its time is up. */
export const snackbarMessage = new ValueNotifier<Message | undefined>(undefined)

let hideTimer: ReturnType<typeof setTimeout> | undefined

export const OurSnackbar = {
  /** A short notice over whatever is shown. A newer one takes its place. */
  snackBarOf(isError: boolean, text: string, { seconds = 4, action }: { seconds?: number; action?: SnackbarAction } = {}) {
    clearTimeout(hideTimer)
    snackbarMessage.value = { text, isError, action }
    hideTimer = setTimeout(() => {
      snackbarMessage.value = undefined
    }, seconds * 1000)
  },
}

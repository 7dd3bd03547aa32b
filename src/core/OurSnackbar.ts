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

/** What `SnackbarHost` shows. */
export const latestMessage = new ValueNotifier<Message | undefined>(undefined)

export const OurSnackbar = {
  /** A short notice over whatever is shown. A newer one takes its place. */
  snackBarOf(isError: boolean, text: string, { seconds = 4, action }: { seconds?: number; action?: SnackbarAction } = {}) {
    latestMessage.value = { text, isError, seconds, action }
  },
}

import { useLayoutEffect, useRef } from 'react'
import { useNotifier } from '#/core/ChangeNotifier'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { SnackbarHost } from '#/core/components/SnackbarHost'
import styles from './DialogHost.module.css'
import { dialogs, type OpenDialog } from './dialogs'
import { ErrorBoundary } from './ErrorBoundary'
import { addBackHandler, stack } from './stack'
import { cancelEvent, ignoreTapsBriefly } from './strayTaps'

export function DialogHost() {
  const { list } = useNotifier(dialogs)
  const { top } = useNotifier(stack)
  const visible = list.filter(dialog => dialog.page === top?.id)
  const topmost = visible.at(-1)
  return (
    <>
      {list.map(dialog => (
        <Dialog key={dialog.id} dialog={dialog} isVisible={visible.includes(dialog)} isTopmost={dialog === topmost} />
      ))}
      {!topmost && <SnackbarHost />}
    </>
  )
}

type Props = { dialog: OpenDialog; isVisible: boolean; isTopmost: boolean }

function Dialog({ dialog, isVisible, isTopmost }: Props) {
  const element = useRef<HTMLDialogElement>(null)
  const { component: Content, params, kind, close } = dialog

  // closes before it leaves the page: only then does the focus go back to where it was
  useLayoutEffect(() => {
    const native = element.current
    if (!isVisible || !native) return
    native.ariaLabel = native.querySelector('h1, h2')?.textContent ?? null
    native.showModal()
    ignoreTapsBriefly()
    const forget = addBackHandler(dialog.page, () => {
      closeByCustomer(dialog, native)
      return true
    })
    return () => {
      forget()
      native.close()
      ignoreTapsBriefly()
    }
  }, [isVisible, dialog])

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: Escape closes it as well, see onCancel
    <dialog
      ref={element}
      className={`${styles.dialog} ${styles[kind]}`}
      data-kind={kind}
      onCancel={event => {
        event.preventDefault()
        closeByCustomer(dialog, event.currentTarget)
      }}
      onClickCapture={event => isBusy(event.currentTarget) && cancelEvent(event)}
      onClick={event => {
        if (event.target === event.currentTarget) closeByCustomer(dialog, event.currentTarget)
      }}
    >
      <div className={styles.content}>
        <ErrorBoundary fallback={() => <Failure onClose={close} />}>
          <Content {...params} close={close} />
        </ErrorBoundary>
      </div>
      {isTopmost && <SnackbarHost />}
    </dialog>
  )
}

/** Closed while it saves something, a dialog would be opened again, and save it twice. A product's card works for itself. */
const isBusy = (element: HTMLDialogElement) =>
  [...element.querySelectorAll('[aria-busy="true"]')].some(busy => !busy.closest('article'))

function closeByCustomer({ isLocked, close }: OpenDialog, element: HTMLDialogElement) {
  if (!isLocked && !isBusy(element)) close()
}

function Failure({ onClose }: { onClose: () => void }) {
  return (
    <div className={styles.failure}>
      <p>Algo deu errado.</p>
      <ButtonBackgroundColorWidget onClick={() => onClose()}>Fechar</ButtonBackgroundColorWidget>
    </div>
  )
}

import { useLayoutEffect, useRef } from 'react'
import { useNotifier } from '#/core/ChangeNotifier'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { SnackbarHost } from '#/core/components/SnackbarHost'
import styles from './DialogHost.module.css'
import { dialogs, type OpenDialog } from './dialogs'
import { ErrorBoundary } from './ErrorBoundary'
import { addBackHandler, stack } from './stack'
import { cancelEvent, ignoreTapsBriefly } from './strayTaps'

/**
 * Draws all open dialogs and sheets, but shows only those of the page on top. `SnackbarHost`, which shows notices, is inside the
 * topmost dialog, because everything outside an open dialog can't be tapped or read by screen readers.
 */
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

  // `useEffect` would close the dialog only after its removal from the document. The focus then wouldn't return to where it was.
  useLayoutEffect(() => {
    const dialogElement = element.current
    if (!isVisible || !dialogElement) return
    dialogElement.ariaLabel = getName(dialogElement)
    dialogElement.showModal()
    ignoreTapsBriefly()
    const removeBackHandler = addBackHandler(dialog.page, () => {
      closeIfAllowed(dialog, dialogElement)
      return true
    })
    return () => {
      removeBackHandler()
      dialogElement.close()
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
        closeIfAllowed(dialog, event.currentTarget)
      }}
      onClickCapture={event => {
        if (isDialogBusy(event.currentTarget)) cancelEvent(event)
      }}
      onClick={event => {
        const isBesideContent = event.target === event.currentTarget
        if (isBesideContent) closeIfAllowed(dialog, event.currentTarget)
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

/** The length of the longest text in the name of a dialog. A screen reader would read out a longer one in one go. */
const maxTextLength = 200

/**
 * Returns the title of a dialog and the short texts below it, because a question such as "remover o cartão?" doesn't say which
 * card. A screen reader reads out this name when the dialog opens, and then only the first button. Null if there is no title.
 */
function getName(element: HTMLDialogElement) {
  const title = element.querySelector('h1, h2')
  if (!title) return null
  // a title with a close button has its own header, and the texts are in the element below the header
  const parentOfTexts = title.closest('header')?.nextElementSibling ?? title.parentElement!
  let name = title.textContent
  for (const child of parentOfTexts.children) {
    // a text with a role, such as "status", is left out, because it changes while the dialog is open
    if (!child.matches('p:not([role]), strong')) continue
    // stop at a long text, because a question after it, such as "prosseguir com essa opção?", can't be understood without it
    if (child.textContent.length > maxTextLength) break
    name += ` ${child.textContent}`
  }
  return name
}

/**
 * Returns true while a dialog saves something. If the customer could close it then, they might open it again and save twice.
 * Product cards (`article`) don't count: a customer who adds a product to the cart may close the dialog at once.
 */
const isDialogBusy = (element: HTMLDialogElement) =>
  [...element.querySelectorAll('[aria-busy="true"]')].some(busyElement => !busyElement.closest('article'))

/** Closes a dialog when the customer taps beside it or goes back, unless it is locked or busy. */
function closeIfAllowed({ isLocked, close }: OpenDialog, element: HTMLDialogElement) {
  if (!isLocked && !isDialogBusy(element)) close()
}

function Failure({ onClose }: { onClose: () => void }) {
  return (
    <div className={styles.failure}>
      <p>Algo deu errado.</p>
      <ButtonBackgroundColorWidget onClick={() => onClose()}>Fechar</ButtonBackgroundColorWidget>
    </div>
  )
}

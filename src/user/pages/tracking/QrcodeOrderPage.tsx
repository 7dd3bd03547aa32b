/*
 * Renders the store-pickup page from its page parameters alone, without requesting the order or
 * the store. The QR code is drawn on a canvas whose ref is shared with the save button's handler.
 * That handler turns the canvas into a PNG file, hands it to `savePicture` and, if the picture was
 * saved, shows a notice, waits and closes the page. The store's details sit beside the code, and
 * those that are missing are left out.
 */
import { Store } from 'lucide-react'
import { useRef } from 'react'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { Panel } from '#/core/components/Panel'
import { showError, showInfo } from '#/core/OurSnackbar'
import { savePicture } from '#/platform/files'
import { wait } from '#/platform/wait'
import { usePageId } from '#/routes/PageStack'
import { closePage } from '#/routes/stack'
import { AddressLines } from '#/user/components/address/AddressLines'
import { QrCode } from '#/user/components/tracking/QrCode'
import { RequireOrderOwner } from '#/user/components/tracking/RequireOrderOwner'
import styles from './QrcodeOrderPage.module.css'
import type { TrackingPages } from './table'

type Params = TrackingPages['QrcodeOrderPage']

/** Shows the QR code with which a customer picks up an order, and the address of the store. */
export const QrcodeOrderPage = ({ customer, qrCodeContent, store }: Params) => (
  <RequireOrderOwner customer={customer} title="QR CODE - Retira Loja" worksOffline>
    <main className={`cards ${styles.page}`}>
      <Panel
        title={
          <span className={styles.title}>
            <Store size={24} aria-hidden />
            RETIRA LOJA
          </span>
        }
      >
        <p>
          Para efetuar a retirada de seu pedido, por favor, compareça à nossa loja com o <b>QR CODE</b> fornecido abaixo no{' '}
          <u>endereço</u> indicado:
        </p>
        <div className={styles.sides}>
          <PickupQrCode content={qrCodeContent} />
          <PickupStore {...store} />
        </div>
        <div className={styles.rules}>
          <h3>Regras para retirada:</h3>
          <p>A retirada pode ser realizada tanto pelo titular da compra quanto por terceiros.</p>
          <p>
            Para realizar a retirada basta comparecer na Loja escolhida no momento da compra e apresentar o <b>QRCODE</b> acima e
            um <u>documento de identidade com foto</u>. A apresentação de ambos os documentos é <b>obrigatória</b>.
          </p>
          <p>
            Você tem até <b>7 dias</b> para efetuar a retirada de seu pedido, após esse período o pedido será cancelado.
          </p>
        </div>
      </Panel>
    </main>
  </RequireOrderOwner>
)

/** Milliseconds for which the page stays open after the QR code was saved, so that the customer can read the notice about it. */
const readingTime = 2000

function PickupQrCode({ content }: { content: string }) {
  const page = usePageId()
  const canvas = useRef<HTMLCanvasElement>(null)

  // A failure or a picture that wasn't saved leaves the page open, so the customer can still show
  // the code or press the button again.
  async function saveImageAndClose() {
    try {
      // Both steps are inside the `try`, so a picture that can't be created and one that can't be
      // saved end in the same error message. A null ref would also land there, because `toBlob`
      // would then throw inside the promise.
      const isSaved = await savePicture(await createImageFile(canvas.current!))
      if (!isSaved) return // the customer has sent the picture to somebody, or closed the share sheet
    } catch {
      return showError('Falha ao salvar na galeria')
    }
    showInfo('Salvo na galeria com sucesso')
    await wait(readingTime)
    // Closes the page by its id, because the customer may have moved to another page during the
    // wait.
    closePage(page)
  }

  return (
    <div className={styles.code}>
      <QrCode content={content} canvasRef={canvas} />
      <ButtonOutilneWidget height={44} className={styles.save} onClick={saveImageAndClose}>
        BAIXAR QRCODE
      </ButtonOutilneWidget>
    </div>
  )
}

/** Throws if the phone can't create the picture. */
async function createImageFile(canvas: HTMLCanvasElement) {
  // `toBlob` reports through a callback and passes null if it can't encode the image, for example
  // when the canvas has no width. Wrapping it in a promise lets the caller await the result.
  const picture = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve))
  if (!picture) throw new Error('No picture')
  return new File([picture], 'qr-code-retira-loja.png', { type: 'image/png' })
}

/**
 * The address is shown only together with a name, and the hours only if both texts are filled:
 * with `weekdayHours` "8h às 18h" and an empty `saturdayHours`, the whole section disappears. The
 * postal code has a line of its own, so it is blanked in the copy that `AddressLines` gets; the
 * spread leaves the page's parameters unchanged.
 */
const PickupStore = ({ name, address, weekdayHours, saturdayHours }: Params['store']) => (
  <div className={styles.store}>
    {name && <b>{name}</b>}
    {name && address && (
      <div>
        <AddressLines address={{ ...address, complement: '', zipCodeMasked: '' }} hasNeighborhood />
        {address.zipCodeMasked && <span>CEP: {address.zipCodeMasked}</span>}
      </div>
    )}
    {weekdayHours && saturdayHours && (
      <>
        <h3>Horário de Funcionamento</h3>
        <div>
          <p>Segunda à Sexta das {weekdayHours}</p>
          <p>Sábado das {saturdayHours}</p>
        </div>
      </>
    )}
  </div>
)

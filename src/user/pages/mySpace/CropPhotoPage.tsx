/*
 * Shows a picture in a square frame, lets the customer move and enlarge it, and closes with the
 * chosen part as a file. The cropper reports position, zoom and the resulting area into state, and
 * the button passes that area to `cropPhoto`. If the picture can't be shown or cropped, the page
 * closes without a file and a dialog asks for another one.
 */
import { useEffect, useState } from 'react'
import Cropper, { type Area } from 'react-easy-crop'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { LoadWidget } from '#/core/components/LoadWidget'
import { TopBar } from '#/core/components/TopBar'
import { openDialog } from '#/routes/dialogs'
import { usePageId } from '#/routes/PageStack'
import { closePage } from '#/routes/stack'
import { useCloseOnCustomerChange } from '#/user/components/mySpace/useCloseOnCustomerChange'
import { cropPhoto } from '#/user/controllers/mySpace/cropPhoto'
import styles from './CropPhotoPage.module.css'
import type { MySpacePages } from './table'

/** Lets the customer choose a square part of a picture as their profile photo. `push` returns this photo to the caller. */
export function CropPhotoPage({ photo }: MySpacePages['CropPhotoPage']) {
  const page = usePageId()
  const [photoUrl, setPhotoUrl] = useState<string>()
  const [position, setPosition] = useState({ x: 0, y: 0 })
  const [zoom, setZoom] = useState(1)
  // Undefined until the cropper reports an area for the first time. Until then the loading sign is
  // visible and the button is disabled, so `cropPhoto` can't be called without an area.
  const [square, setSquare] = useState<Area>()
  // Called without a file, it tells the caller of `push` that no photo was chosen.
  const close = (croppedPhoto?: File) => closePage(page, croppedPhoto)
  useCloseOnCustomerChange(close)

  // The browser keeps the data behind an object URL until the URL is revoked, so the cleanup does
  // this when the page closes or gets another photo.
  useEffect(() => {
    const url = URL.createObjectURL(photo)
    setPhotoUrl(url)
    return () => URL.revokeObjectURL(url)
  }, [photo])

  // Closes the page first, so that the dialog doesn't belong to a page that is about to disappear.
  function closeAndShowError() {
    close()
    void openDialog('WarningAlertDialog', { title: 'Não foi possível abrir essa foto. Escolha outra.', buttonText: 'Continuar' })
  }

  return (
    <>
      <TopBar title="Editar imagem" />
      <main className={styles.page}>
        <div className={styles.picture}>
          {!square && <LoadWidget color="#fff" />}
          {photoUrl && (
            <Cropper
              image={photoUrl}
              aspect={1}
              objectFit="cover"
              crop={position}
              zoom={zoom}
              onCropChange={setPosition}
              onZoomChange={setZoom}
              onCropComplete={(_, pixels) => setSquare(pixels)}
              mediaProps={{ onError: closeAndShowError }}
            />
          )}
        </div>
        <label className={styles.zoom}>
          Zoom
          <input type="range" min={1} max={3} step={0.01} value={zoom} onChange={({ target }) => setZoom(Number(target.value))} />
        </label>
        <ButtonBackgroundColorWidget
          disabled={!square}
          onClick={() => cropPhoto(photoUrl!, square!).then(close, closeAndShowError)}
        >
          Usar esta foto
        </ButtonBackgroundColorWidget>
      </main>
    </>
  )
}

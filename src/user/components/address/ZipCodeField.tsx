import { LoaderCircle, RotateCw } from 'lucide-react'
import { type ComponentProps, useEffect, useEffectEvent, useRef } from 'react'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { IconButton } from '#/core/components/IconButton'
import { getFieldMask, masks } from '#/core/utils/masks'
import type { PlaceFieldsController } from '#/user/controllers/address/PlaceFieldsController'
import styles from './AddressFields.module.css'

type Props = Partial<ComponentProps<typeof DefaultTextFormFild>> & { controller: PlaceFieldsController; label: string }

/** The field for a postal code. As soon as the code is complete, its address is loaded, and a screen reader reads it out. */
export function ZipCodeField({ controller, ...rest }: Props) {
  const { typed, isSearching, hasSearchFailed, isStreetEditable, isNeighborhoodEditable, loadAddressByZipCode, validateZipCode } =
    controller
  const { zipCode, street, neighborhood, city, state } = typed
  // A screen reader reads this text out at each change. So leave out what the customer types: it would speak at each letter.
  const foundAddress = [!isStreetEditable && street, !isNeighborhoodEditable && neighborhood, city && `${city}/${state}`]
  const field = useRef<HTMLInputElement>(null)
  const status = useRef<HTMLParagraphElement>(null)

  const moveFocus = useEffectEvent(() => {
    const { activeElement: focused } = document
    // closes the phone's keyboard, which would cover the address
    if (isSearching && focused === field.current) status.current?.focus({ preventScroll: true })
    const isWrong = !isSearching && validateZipCode(zipCode)
    if (isWrong && focused === status.current) field.current?.focus()
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: the focus moves only when a search begins or ends
  useEffect(() => moveFocus(), [isSearching])

  function searchAgain() {
    // the button disappears now, so the focus moves to the text that a screen reader reads out
    status.current?.focus({ preventScroll: true })
    return loadAddressByZipCode()
  }

  const retryButton = hasSearchFailed && (
    <IconButton label="Buscar o CEP de novo" onClick={searchAgain}>
      <RotateCw size={22} />
    </IconButton>
  )

  return (
    <>
      <DefaultTextFormFild
        ref={field}
        name="zipCode"
        value={zipCode}
        onChange={zipCode => controller.setFields({ zipCode })}
        error={controller.getRefusal('zipCode')}
        enterKeyHint="next"
        inputMode="numeric"
        autoComplete="postal-code"
        mask={getFieldMask(masks.zipCode)}
        validator={validateZipCode}
        suffix={isSearching ? <LoaderCircle aria-hidden className={styles.searching} size={22} /> : retryButton}
        {...rest}
      />
      <p ref={status} className="sr-only" role="status" tabIndex={-1}>
        {isSearching ? 'Buscando o endereço' : foundAddress.filter(Boolean).join(', ')}
      </p>
    </>
  )
}

import { LoaderCircle, RotateCw } from 'lucide-react'
import { type ComponentProps, useEffect, useEffectEvent, useRef } from 'react'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { IconButton } from '#/core/components/IconButton'
import { fieldMask, masks } from '#/core/utils/masks'
import type { PlaceFieldsController } from '#/user/controllers/address/PlaceFieldsController'
import styles from './AddressFields.module.css'

type Props = Partial<ComponentProps<typeof DefaultTextFormFild>> & { controller: PlaceFieldsController; label: string }

/** The postal code, which brings its street: that is read out, and the keyboard, which would hide it, closes. */
export function ZipCodeField({ controller, ...rest }: Props) {
  const { typed, isSearching, hasSearchFailed, isStreetEditable, isNeighborhoodEditable, searchZipCode, validateZipCode } =
    controller
  const { zipCode, street, neighborhood, city, state } = typed
  // what is left to the customer would be read out letter by letter
  const place = [!isStreetEditable && street, !isNeighborhoodEditable && neighborhood, city && `${city}/${state}`]
  const field = useRef<HTMLInputElement>(null)
  const answer = useRef<HTMLParagraphElement>(null)

  const moveFocus = useEffectEvent(() => {
    const { activeElement: focused } = document
    if (isSearching && focused === field.current) answer.current?.focus({ preventScroll: true })
    // there is something to mend
    if (!isSearching && focused === answer.current && validateZipCode(zipCode)) field.current?.focus()
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: only its beginning and its end move the focus
  useEffect(() => moveFocus(), [isSearching])

  function searchAgain() {
    answer.current?.focus({ preventScroll: true })
    return searchZipCode()
  }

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
        mask={fieldMask(masks.zipCode)}
        validator={validateZipCode}
        suffix={
          isSearching ? (
            <LoaderCircle aria-hidden className={styles.searching} size={22} />
          ) : (
            hasSearchFailed && (
              <IconButton label="Buscar o CEP de novo" onClick={searchAgain}>
                <RotateCw size={22} />
              </IconButton>
            )
          )
        }
        {...rest}
      />
      <p ref={answer} className="sr-only" role="status" tabIndex={-1}>
        {isSearching ? 'Buscando o endereço' : place.filter(Boolean).join(', ')}
      </p>
    </>
  )
}

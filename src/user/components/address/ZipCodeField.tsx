import { LoaderCircle, RotateCw } from 'lucide-react'
import type { ComponentProps } from 'react'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { IconButton } from '#/core/components/IconButton'
import { fieldMask, masks } from '#/core/utils/masks'
import type { PlaceFields } from '#/user/controllers/address/PlaceFields'
import styles from './AddressFields.module.css'

type Props = Partial<ComponentProps<typeof DefaultTextFormFild>> & { controller: PlaceFields; label: string }

/** The postal code, which brings its street. */
export const ZipCodeField = ({ controller, ...rest }: Props) => (
  <DefaultTextFormFild
    name="zipCode"
    value={controller.typed.zipCode}
    onChange={zipCode => controller.setPlace({ zipCode })}
    error={controller.refusalOf('zipCode')}
    enterKeyHint="next"
    inputMode="numeric"
    autoComplete="postal-code"
    mask={fieldMask(masks.zipCode)}
    validator={controller.zipCodeFault}
    suffix={
      controller.isSearching ? (
        <LoaderCircle role="img" aria-label="Buscando o endereço" className={styles.searching} size={22} />
      ) : (
        controller.isSearchLost && (
          <IconButton label="Buscar o CEP de novo" onClick={controller.search}>
            <RotateCw size={22} />
          </IconButton>
        )
      )
    }
    {...rest}
  />
)

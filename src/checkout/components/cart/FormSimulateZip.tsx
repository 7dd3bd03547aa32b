/*
 * Asks for the postal code of a freight simulation. The text and the message live in the
 * controller; the field's completion and the button both start the same `onSearch`, which is left
 * to the parent.
 */
import { Search } from 'lucide-react'
import type { SimulateShippingController } from '#/checkout/controllers/cart/SimulateShippingController'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { getFieldMask, masks } from '#/core/utils/masks'
import styles from './FormSimulateZip.module.css'

type Props = {
  controller: SimulateShippingController
  onSearch: () => void
}

export function FormSimulateZip({ controller, onSearch }: Props) {
  const { zipCode, isMsg: message } = controller
  // The example text is recognised by 'ex.:' in the message, with exactly this spelling. Whatever
  // lacks it is marked as an error, so a reworded hint must keep it.
  const isExample = message.includes('ex.:')
  return (
    <section className={styles.card}>
      <DefaultTextFormFild
        label="Digite seu CEP"
        inputMode="numeric"
        autoComplete="postal-code"
        enterKeyHint="search"
        mask={getFieldMask(masks.zipCode)}
        value={zipCode}
        onChange={controller.setZipCode}
        onEditingComplete={onSearch}
        suffix={
          <button type="button" className={styles.search} onClick={onSearch}>
            <Search size={18} aria-hidden />
            Buscar
          </button>
        }
      />
      <p className={styles.message} role="status" data-is-error={!isExample}>
        {message}
      </p>
    </section>
  )
}

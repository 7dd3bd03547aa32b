import { Search } from 'lucide-react'
import { useRef } from 'react'
import type { SimulateShippingController } from '#/checkout/controllers/cart/SimulateShippingController'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { fieldMask, masks } from '#/core/utils/masks'
import styles from './FormSimulateZip.module.css'

export function FormSimulateZip({ controller }: { controller: SimulateShippingController }) {
  const field = useRef<HTMLInputElement>(null)
  const { zipCode, isMsg } = controller

  function search() {
    // the keyboard closes
    field.current?.blur()
    void controller.search()
  }

  return (
    <section className={styles.card}>
      <DefaultTextFormFild
        ref={field}
        label="Digite seu CEP"
        inputMode="numeric"
        autoComplete="postal-code"
        enterKeyHint="search"
        mask={fieldMask(masks.zipCode)}
        value={zipCode}
        onChange={controller.setZipCode}
        onEditingComplete={search}
        suffix={
          <button type="button" className={styles.search} onClick={search}>
            <Search size={18} aria-hidden />
            Buscar
          </button>
        }
      />
      <p className={styles.message} role="status" data-is-error={!isMsg.includes('ex.:')}>
        {isMsg}
      </p>
    </section>
  )
}

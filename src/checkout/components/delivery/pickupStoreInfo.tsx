/*
 * Supplies the waiting time and the address of a pickup store as inline elements, so they can
 * stand inside a button, as in the pickup card.
 */
import { formatWorkingDays } from '#/core/functions/dates'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import styles from './pickupStoreInfo.module.css'

/**
 * `time` is counted in working days, starting once the payment is confirmed.
 */
type Props = { store: EstablishmentsPickupModel }

export const PickupTime = ({ store }: Props) => (
  <span>
    Previsão de retirada em até <b>{formatWorkingDays(store.time)}</b>
    <small className={styles.note}>Após confirmação do pagamento</small>
  </span>
)

export const PickupAddress = ({ store: { street, number, neighborhood, city, state } }: Props) => (
  <span>{`${street}, ${number}, ${neighborhood} - ${city} - ${state}`}</span>
)

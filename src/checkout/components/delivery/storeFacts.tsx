/*
 * Renders two facts about a pickup store as inline text: how long until the order can be
 * collected, and where the store is.
 */
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { workingDaysOf } from './SelectCardDelivery'
import styles from './storeFacts.module.css'

type Props = { store: EstablishmentsPickupModel }

export const StoreTime = ({ store }: Props) => (
  <span>
    Previsão de retirada em até <b>{workingDaysOf(store.time)}</b>
    <small className={styles.note}>Após confirmação do pagamento</small>
  </span>
)

/**
 * The parts are joined as they come, so an empty one would leave its separator behind.
 */
export const StoreAddress = ({ store: { street, number, neighborhood, city, state } }: Props) => (
  <span>{`${street}, ${number}, ${neighborhood} - ${city} - ${state}`}</span>
)

/*
 * Shows the chosen destination of the order, or a way to choose one. Everything is derived from
 * the `user` passed in, and the buttons hand that same user to the list or the edit form. The kind
 * of customer decides the wording and which list is counted, while the presence of a destination
 * decides between the full card, the row for choosing, the skeleton and nothing.
 */
import { MapPin } from 'lucide-react'
import { openDestinationList, openEditDestinationForm } from '#/checkout/controllers/delivery/destination'
import { ListRow } from '#/core/components/ListRow'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import type { UserModel } from '#/core/models/UserModel'
import { AddressLines } from '#/user/components/address/AddressLines'
import styles from './DestinationCard.module.css'

type Props = {
  user: UserModel
  isLoading: boolean
}

/** Shows where the order goes: to the customer's main address or, if they buy for companies, to their main company. */
export function DestinationCard({ user, isLoading }: Props) {
  const { isPerson, destination: address, mainCompany, addresses, companies } = user
  // Counts only the list that matches the kind of customer. A company buyer with saved personal
  // addresses but no companies has a count of 0.
  const destinationCount = isPerson ? addresses.length : companies.length

  if (!address) {
    // keeps the card's place while the addresses are loading, so that the content below doesn't jump
    if (!destinationCount) return isLoading && <Skeleton height={191} radius="var(--radius)" />
    // Reached if entries are saved but none of them is the destination, even while loading. With
    // no entries at all, the line above has already returned the skeleton or, once loading is
    // over, false, which React renders as nothing.
    return (
      <Panel isPadded={false}>
        <ListRow
          icon={<MapPin size={22} aria-hidden />}
          title={isPerson ? 'Escolher um endereço cadastrado' : 'Escolher uma empresa cadastrada'}
          onClick={() => openDestinationList(user)}
        />
      </Panel>
    )
  }

  // From here on there is an address. The company lines still need their own check, because
  // `mainCompany` may be missing. The button for choosing another destination needs a count of at
  // least 2, as with 1 there is nothing to switch to.
  return (
    <Panel
      title={
        <span className={styles.title}>
          <MapPin size={20} aria-hidden />
          {isPerson ? 'Endereço de entrega' : 'Endereço de empresa'}
        </span>
      }
    >
      <div>
        {!isPerson && mainCompany && (
          <>
            <p className={styles.company}>{mainCompany.corporateName}</p>
            <p>CNPJ: {mainCompany.cnpjMasked}</p>
          </>
        )}
        <AddressLines address={address} isZipCodeLast />
        {isPerson && <p>{[address.recipientShort, address.phoneMasked].filter(Boolean).join(' - ')}</p>}
      </div>
      <div className={styles.links}>
        <button type="button" onClick={() => openEditDestinationForm(user)}>
          {isPerson ? 'Editar meu endereço' : 'Editar minha empresa'}
        </button>
        {destinationCount > 1 && (
          <button type="button" onClick={() => openDestinationList(user)}>
            Escolher outro
          </button>
        )}
      </div>
    </Panel>
  )
}

import { MapPin } from 'lucide-react'
import { scope } from '#/appConfig/scope'
import { openDestinationList, openEditForm } from '#/checkout/controllers/delivery/destination'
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

/** Where the order goes: to a person's main address, or to the main one of a customer's companies. */
export function DestinationCard({ user, isLoading }: Props) {
  const { isPerson, destination: address, mainCompany, addresses, companies } = user
  const count = isPerson ? addresses.length : companies.length

  // who changes the place no longer asks for the one at which the freight was tried
  const clearSimulatedZipCodeAndOpen = (openPage: (user: UserModel) => void) => () => {
    scope.userController.setZipCodeShippingSimulator('')
    openPage(user)
  }

  if (!address) {
    // what stands below must not move away under a finger when the addresses come late
    if (!count) return isLoading && <Skeleton height={191} radius="var(--radius)" />
    return (
      <Panel isPadded={false}>
        <ListRow
          icon={<MapPin size={22} aria-hidden />}
          title={isPerson ? 'Escolher um endereço cadastrado' : 'Escolher uma empresa cadastrada'}
          onClick={clearSimulatedZipCodeAndOpen(openDestinationList)}
        />
      </Panel>
    )
  }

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
        <button type="button" onClick={clearSimulatedZipCodeAndOpen(openEditForm)}>
          {isPerson ? 'Editar meu endereço' : 'Editar minha empresa'}
        </button>
        {count > 1 && (
          <button type="button" onClick={clearSimulatedZipCodeAndOpen(openDestinationList)}>
            Escolher outro
          </button>
        )}
      </div>
    </Panel>
  )
}

import styles from './AddressLines.module.css'

type Props = {
  /** An `AddressModel`, or the same names of a store or an order. */
  address: {
    street: string
    number: string
    complement?: string | null
    neighborhood?: string
    city: string
    state: string
    zipCodeMasked?: string
  }
  hasNeighborhood?: boolean
  isZipCodeLast?: boolean
}

/** Where somebody lives. What else a card tells (type, recipient, phone) stands around it. */
export const AddressLines = ({ address, hasNeighborhood = false, isZipCodeLast = false }: Props) => (
  <address className={styles.address}>
    <b>{formatStreet(address)}</b>
    {address.complement && <span>Compl. : {address.complement}</span>}
    {hasNeighborhood && address.neighborhood && <span>{address.neighborhood}</span>}
    <span>{formatCity(address, isZipCodeLast)}</span>
  </address>
)

const formatCity = ({ city, state, zipCodeMasked }: Props['address'], isZipCodeLast: boolean) => {
  const parts = [zipCodeMasked && `CEP ${zipCodeMasked}`, `${city}/${state}`].filter(Boolean)
  return (isZipCodeLast ? parts.reverse() : parts).join(' - ')
}

/** "Rua das Flores, 12", or "s/n" for a house without a number. */
export const formatStreet = ({ street, number }: Pick<Props['address'], 'street' | 'number'>) =>
  `${street}, ${number === '0' || number === 'S/N' ? 's/n' : number}`

/*
 * Formats an address in up to four lines: street and number, complement, neighbourhood, then city
 * with postal code. Complement and neighbourhood take no line if they are missing.
 */
import styles from './AddressLines.module.css'

type Props = {
  address: {
    street: string
    number: string
    complement?: string | null
    neighborhood?: string
    city: string
    state: string
    zipCodeMasked?: string
  }
  /**
   * Off by default, so a neighbourhood in the address isn't shown unless the caller asks for it.
   */
  hasNeighborhood?: boolean
  isZipCodeLast?: boolean
}

/** Shows an address without its type, recipient and phone. */
export const AddressLines = ({ address, hasNeighborhood = false, isZipCodeLast = false }: Props) => (
  <address className={styles.address}>
    <b>{formatStreetAndNumber(address)}</b>
    {address.complement && <span>Compl. : {address.complement}</span>}
    {hasNeighborhood && address.neighborhood && <span>{address.neighborhood}</span>}
    <span>{formatCityAndZipCode(address, isZipCodeLast)}</span>
  </address>
)

/**
 * Gives "CEP 30130-010 - Belo Horizonte/MG", or "Belo Horizonte/MG - CEP 30130-010" with
 * `isZipCodeLast`. Without a postal code, only the city and state remain, with no dash.
 */
function formatCityAndZipCode({ city, state, zipCodeMasked }: Props['address'], isZipCodeLast: boolean) {
  const cityText = `${city}/${state}`
  if (!zipCodeMasked) return cityText
  const zipCodeText = `CEP ${zipCodeMasked}`
  return isZipCodeLast ? `${cityText} - ${zipCodeText}` : `${zipCodeText} - ${cityText}`
}

/** Returns "Rua das Flores, 12", or "Rua das Flores, s/n" for a house without a number. */
export function formatStreetAndNumber({ street, number }: Pick<Props['address'], 'street' | 'number'>) {
  // Compares the whole text, so "10" stays as it is.
  const hasNoNumber = number === '0' || number === 'S/N'
  return `${street}, ${hasNoNumber ? 's/n' : number}`
}

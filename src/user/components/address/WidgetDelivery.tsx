import { ChevronRight, MapPin } from 'lucide-react'
import { useUser } from '#/appConfig/useScope'
import { push } from '#/routes/stack'
import styles from './WidgetDelivery.module.css'

/** The line on the home page that shows where orders are delivered. A tap opens the list to choose another place. */
export function WidgetDelivery() {
  const { user, isLoading } = useUser()
  // while the customer's record is loading, an empty line keeps the space, so that the page doesn't move later
  if (!user) return isLoading ? <span className={styles.line} /> : null
  const { isPerson, destination: address, mainCompany } = user
  if (!address) return null
  const name = isPerson ? address.recipient : mainCompany?.corporateName
  const firstName = name?.trim().split(/\s+/)[0]?.toUpperCase()
  return (
    <button
      type="button"
      className={styles.line}
      onClick={() => void push(isPerson ? 'AddressPage' : 'CompanyPage', { isSelection: true, fromHome: true })}
    >
      <MapPin size={18} aria-hidden />
      <span>
        Enviar para {firstName} - {address.city} {address.zipCodeMasked}
      </span>
      <ChevronRight size={18} aria-hidden />
    </button>
  )
}

import { ChevronRight, MapPin } from 'lucide-react'
import { useUser } from '#/appConfig/useScope'
import { push } from '#/routes/stack'
import styles from './WidgetDelivery.module.css'

/** The home's line that tells where things go, and leads to another place. */
export function WidgetDelivery() {
  const { user, isLoading } = useUser()
  // what would come a moment later would push the shop window away from the finger
  if (!user) return isLoading ? <span className={styles.line} /> : null
  const { isPerson, destination: address, mainCompany } = user
  const name = isPerson ? address?.recipient : mainCompany?.corporateName
  if (!address) return null
  return (
    <button
      type="button"
      className={styles.line}
      onClick={() => void push(isPerson ? 'AddressPage' : 'CompanyPage', { isSelection: true, fromHome: true })}
    >
      <MapPin size={18} aria-hidden />
      <span>
        Enviar para {name?.trim().split(/\s+/)[0]?.toUpperCase()} - {address.city} {address.zipCodeMasked}
      </span>
      <ChevronRight size={18} aria-hidden />
    </button>
  )
}

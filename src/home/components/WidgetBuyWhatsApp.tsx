import { MessageCircleMore } from 'lucide-react'
import { Data } from '#/appConfig/Data'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { launchUrl } from '#/platform/launchUrl'
import { useHome } from './useHome'
import styles from './WidgetBuyWhatsApp.module.css'

/** The way to the store's salespeople. */
export function WidgetBuyWhatsApp() {
  // the configuration may arrive after the first drawing
  useHome(home => home.isLoading)
  const { theme, home } = Data.appConfig
  const { urlWhatsApp } = home
  if (!urlWhatsApp) return null
  // a colour reads "0xFF131415", its opacity first
  const ground = theme.applyPersonalColor ? { background: `#${theme.bottomAppBarColor.slice(-6)}`, borderWidth: 0 } : undefined
  return (
    <div className={styles.place}>
      <ButtonOutilneWidget height={56} className={styles.button} style={ground} onClick={() => launchUrl(urlWhatsApp)}>
        <MessageCircleMore size={22} aria-hidden />
        Compre pelo whatsapp
      </ButtonOutilneWidget>
    </div>
  )
}

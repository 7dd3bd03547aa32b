import { MessageCircleMore } from 'lucide-react'
import { Data } from '#/appConfig/Data'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { launchUrl } from '#/platform/launchUrl'
import { useHomeValue } from './useHomeValue'
import styles from './WidgetBuyWhatsApp.module.css'

/** A button that opens a WhatsApp chat with the store's salespeople. */
export function WidgetBuyWhatsApp() {
  // the chat's address in `Data.appConfig` may arrive late, so look for it again when the home has loaded
  useHomeValue(home => home.isLoading)
  const { theme, home } = Data.appConfig
  const { urlWhatsApp } = home
  if (!urlWhatsApp) return null
  // in a colour such as "0xFF131415", "FF" is the opacity: use only the last six digits
  const style = theme.applyPersonalColor ? { background: `#${theme.bottomAppBarColor.slice(-6)}`, borderWidth: 0 } : undefined
  return (
    <div className={styles.place}>
      <ButtonOutilneWidget height={56} className={styles.button} style={style} onClick={() => launchUrl(urlWhatsApp)}>
        <MessageCircleMore size={22} aria-hidden />
        Compre pelo whatsapp
      </ButtonOutilneWidget>
    </div>
  )
}

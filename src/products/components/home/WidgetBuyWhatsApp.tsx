/*
 * Draws a button that launches the configured WhatsApp address, or nothing if none is configured.
 */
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
  // Data is a plain object that doesn't trigger renders by itself. Reading it here, in the render,
  // picks up an address that arrived before isLoading changed.
  const { urlWhatsApp } = Data.appConfig.home
  if (!urlWhatsApp) return null
  return (
    <div className={styles.place}>
      <ButtonOutilneWidget height={56} className={styles.button} onClick={() => launchUrl(urlWhatsApp)}>
        <MessageCircleMore size={22} aria-hidden />
        Compre pelo whatsapp
      </ButtonOutilneWidget>
    </div>
  )
}

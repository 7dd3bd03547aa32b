import { useLayoutEffect, useRef } from 'react'
import { launchUrl } from '#/platform/launchUrl'
import styles from './SafeHtml.module.css'
import { sanitizeHtml } from './sanitizeHtml'

type Props = {
  html: string
  /** For texts of the store's own: what they link to opens outside the app. */
  hasLinks?: boolean
}

/** Shows HTML that others wrote, of which only harmless parts are left. */
export function SafeHtml({ html, hasLinks }: Props) {
  const place = useRef<HTMLDivElement>(null)

  useLayoutEffect(() => {
    place.current!.replaceChildren(sanitizeHtml(html, hasLinks)!)
    for (const link of place.current!.querySelectorAll('a')) {
      link.onclick = event => {
        event.preventDefault()
        launchUrl(link.href)
      }
    }
  }, [html, hasLinks])

  return <div ref={place} className={styles.html} />
}

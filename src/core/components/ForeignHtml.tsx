import { useLayoutEffect, useRef } from 'react'
import { cleaned } from './cleaned'
import styles from './ForeignHtml.module.css'

/** Shows HTML that others wrote, of which only harmless parts are left. */
export function ForeignHtml({ html }: { html: string }) {
  const place = useRef<HTMLDivElement>(null)

  useLayoutEffect(() => {
    place.current!.replaceChildren(cleaned(html)!)
  }, [html])

  return <div ref={place} className={styles.html} />
}

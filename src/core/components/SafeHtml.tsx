import { useLayoutEffect, useRef } from 'react'
import { launchUrl } from '#/platform/launchUrl'
import styles from './SafeHtml.module.css'
import { sanitizeHtml } from './sanitizeHtml'

type Props = {
  html: string
  /** Keeps links, which open outside the app. Only for texts that the store itself has written. */
  keepsLinks?: boolean
}

export function SafeHtml({ html, keepsLinks }: Props) {
  const element = useRef<HTMLDivElement>(null)

  useLayoutEffect(() => {
    element.current!.replaceChildren(sanitizeHtml(html, { keepsLinks })!)
    for (const link of element.current!.querySelectorAll('a[href]')) {
      link.addEventListener('click', event => {
        event.preventDefault()
        // the address as written, because `link.href` turns "www.torvale.example" into a page of this app
        launchUrl(link.getAttribute('href')!)
      })
    }
  }, [html, keepsLinks])

  return <div ref={element} className={styles.html} />
}

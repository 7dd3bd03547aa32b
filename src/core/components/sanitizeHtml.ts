import DOMPurify from 'dompurify'
import { Environment } from '#/core/settings'

const purifier = DOMPurify(window)

/** Removes pictures that are not on the store's image host. Any other host would learn who reads the text. */
purifier.addHook('afterSanitizeAttributes', element => {
  if (element.nodeName === 'IMG' && !isOnImageHost(element.getAttribute('src') ?? '')) element.remove()
})

/** The largest allowed `colspan` and `rowspan`. A few cells that span thousands would block a phone for half a minute. */
const maxSpan = 50

purifier.addHook('afterSanitizeAttributes', element => {
  for (const span of ['colspan', 'rowspan'])
    if (Number.parseInt(element.getAttribute(span) ?? '', 10) > maxSpan) element.setAttribute(span, String(maxSpan))
})

function isOnImageHost(address: string) {
  if (!URL.canParse(address, location.href)) return false
  const imageHost = new URL(`${Environment.imageHost}/`, location.href)
  return new URL(address, location.href).href.startsWith(imageHost.href)
}

/**
 * Returns the HTML as a fragment with only formatted text, tables and the store's own pictures. Removes all scripts, styles and
 * forms, and also links unless `hasLinks` is true.
 */
export const sanitizeHtml = (html: string, hasLinks = false) =>
  purifier.sanitize(html, {
    ALLOWED_TAGS: [
      ...(hasLinks ? ['a'] : []),
      ...['h1', 'h2', 'h3', 'h4', 'h5', 'h6', 'p', 'div', 'span', 'br', 'hr', 'blockquote', 'pre'],
      ...['b', 'strong', 'i', 'em', 'u', 's', 'small', 'sub', 'sup', 'ul', 'ol', 'li', 'dl', 'dt', 'dd'],
      ...['table', 'caption', 'thead', 'tbody', 'tfoot', 'tr', 'th', 'td', 'img', '#text'],
    ],
    ALLOWED_ATTR: ['colspan', 'rowspan', 'src', 'alt', ...(hasLinks ? ['href'] : [])],
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
    RETURN_DOM_FRAGMENT: true,
  })

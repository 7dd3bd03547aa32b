import DOMPurify from 'dompurify'
import { Environment } from '#/core/settings'

const purifier = DOMPurify(window)

/** A picture from elsewhere would tell its host who reads here. */
purifier.addHook('afterSanitizeAttributes', element => {
  if (element.nodeName === 'IMG' && !isOnImageHost(element.getAttribute('src') ?? '')) element.remove()
})

/** A few cells that each span thousands keep a phone busy for half a minute. */
const maxSpan = 50

purifier.addHook('afterSanitizeAttributes', element => {
  for (const span of ['colspan', 'rowspan'])
    if (Number.parseInt(element.getAttribute(span) ?? '', 10) > maxSpan) element.setAttribute(span, String(maxSpan))
})

const isOnImageHost = (address: string) =>
  URL.canParse(address, location.href) &&
  new URL(address, location.href).href.startsWith(new URL(`${Environment.imageHost}/`, location.href).href)

/** What is left can format text, show tables and the store's own pictures: no script, no style, no form, a link only where it is wanted. */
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

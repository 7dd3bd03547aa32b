import DOMPurify from 'dompurify'
import { toHttpsPictureUrl } from '#/core/models/pictureUrls'
import { Environment } from '#/core/settings'

const purifier = DOMPurify(window)

// Removes pictures from other hosts than the store's own, because their owners would learn who reads the text.
purifier.addHook('afterSanitizeAttributes', element => {
  if (element.nodeName !== 'IMG') return
  const address = toHttpsPictureUrl(element.getAttribute('src') ?? '')
  if (isStorePicture(address)) element.setAttribute('src', address)
  else element.remove()
})

/** The largest `colspan` and `rowspan`. A few cells that span thousands would block a phone for half a minute. */
const maxSpan = 50

purifier.addHook('afterSanitizeAttributes', element => {
  for (const name of ['colspan', 'rowspan']) {
    const span = Number.parseInt(element.getAttribute(name) ?? '', 10)
    if (span > maxSpan) element.setAttribute(name, String(maxSpan))
  }
})

function isStorePicture(address: string) {
  if (!URL.canParse(address, location.href)) return false
  const picture = new URL(address, location.href)
  // The store's address for pictures may also contain a path, so the whole beginning must be the same, not only the host. The "/"
  // at the end keeps out other hosts that begin in the same way, such as "https://images.example.evil".
  const imageHost = new URL(`${Environment.imageHost}/`, location.href)
  return picture.href.startsWith(imageHost.href)
}

const textTags = ['h1', 'h2', 'h3', 'h4', 'h5', 'h6', 'p', 'div', 'span', 'br', 'hr', 'blockquote', 'pre', '#text']
const styleTags = ['b', 'strong', 'i', 'em', 'u', 's', 'small', 'sub', 'sup']
const listTags = ['ul', 'ol', 'li', 'dl', 'dt', 'dd']
const tableTags = ['table', 'caption', 'thead', 'tbody', 'tfoot', 'tr', 'th', 'td']

/**
 * Returns the HTML as a fragment with only formatted text, tables and the store's own pictures. Removes all scripts, styles and
 * forms, and also links unless `keepsLinks` is true.
 */
export const sanitizeHtml = (html: string, { keepsLinks }: { keepsLinks?: boolean }) =>
  purifier.sanitize(html, {
    ALLOWED_TAGS: [...textTags, ...styleTags, ...listTags, ...tableTags, 'img', ...(keepsLinks ? ['a'] : [])],
    ALLOWED_ATTR: ['colspan', 'rowspan', 'src', 'alt', ...(keepsLinks ? ['href'] : [])],
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
    RETURN_DOM_FRAGMENT: true,
  })

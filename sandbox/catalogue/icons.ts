/**
 * Wraps the bare shapes of an icon in a complete SVG picture and builds the six icons once, when
 * the module loads. The shapes carry geometry only: they inherit the blue outline, the stroke
 * width and the empty fill from the group around them. Coordinates must stay within the 52 by 52
 * view box, or the drawing is cut off, and the markup is inserted as it stands.
 */
const drawIcon = (content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 52 52" width="52" height="52"><g fill="none" stroke="#1357a6" stroke-width="3" stroke-linecap="round" stroke-linejoin="round">${content}</g></svg>`

/** The icons of the round buttons. They have a single colour, because the app replaces it by that of its theme. */
export const icons = {
  marcas: drawIcon(
    '<path d="M26 6L31 12L39 11L40 19L47 24L42 31L43 39L35 40L30 47L23 43L15 45L12 37L5 33L9 26L6 18L14 15L17 8Z"/><path d="M18 27L24 33L35 20"/>',
  ),
  lojas: drawIcon(
    '<path d="M8 22V45H44V22"/><path d="M6 20L11 7H41L46 20C46 25 37 26 36 20C35 26 27 26 26 20C25 26 17 26 16 20C15 26 6 25 6 20Z"/><path d="M21 45V32H31V45"/>',
  ),
  negocio: drawIcon(
    '<rect x="6" y="16" width="40" height="28" rx="3"/><path d="M18 16V11C18 9 19 8 21 8H31C33 8 34 9 34 11V16M6 28H46M23 28V33H29V28"/>',
  ),
  afiliado: drawIcon(
    '<circle cx="20" cy="17" r="8"/><path d="M5 44C5 33 12 29 20 29C25 29 29 31 32 34"/><path d="M39 28V44M31 36H47"/>',
  ),
  carne: drawIcon(
    '<rect x="5" y="12" width="42" height="28" rx="3"/><path d="M5 20H47"/><path d="M12 32H20M30 27V34M35 27V34M40 27V34"/>',
  ),
  furadeira: drawIcon(
    '<path d="M6 14C6 11 8 9 11 9H31V25H11C8 25 6 23 6 20Z"/><path d="M31 12H37L40 17L37 22H31M40 17H48M12 25L9 42H19L23 25M23 31H27"/>',
  ),
}

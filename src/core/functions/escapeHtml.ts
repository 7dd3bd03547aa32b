const replacements: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;', '\n': '<br>' }

/** Escapes what a customer has typed, for a message in HTML. Line breaks stay. */
export const escapeHtml = (text: string) => text.replace(/[&<>"'\n]/g, character => replacements[character]!)

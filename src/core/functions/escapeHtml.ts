const replacements: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;', '\n': '<br>' }

/** Makes a text that a customer has typed safe for a message in HTML. Its line breaks become `<br>`. */
export const escapeHtml = (text: string) => text.replace(/[&<>"'\n]/g, character => replacements[character]!)

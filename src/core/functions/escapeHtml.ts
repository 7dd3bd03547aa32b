const replacements: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;', '\n': '<br>' }

/** What a customer types, for the HTML of a message that others read: it keeps its lines. */
export const escapeHtml = (text: string) => text.replace(/[&<>"'\n]/g, mark => replacements[mark]!)

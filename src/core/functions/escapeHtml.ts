const marks: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }

/** What a customer types, for the HTML of a message that others read. */
export const escapeHtml = (text: string) => text.replace(/[&<>"']/g, mark => marks[mark]!)

/** Returns the text of an HTML message without tags and spaces, for comparing messages: the desk changes their line breaks. */
export const extractText = (html: string) =>
  new DOMParser().parseFromString(html, 'text/html').body.textContent.replace(/\s/g, '')

/** Returns the text of an HTML message without tags and spaces, for comparisons: the service desk changes the line breaks. */
export const extractText = (html: string) =>
  new DOMParser().parseFromString(html, 'text/html').body.textContent.replace(/\s/g, '')

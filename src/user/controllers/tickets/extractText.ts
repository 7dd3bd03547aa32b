/** What a text in HTML says: the desk writes its lines in a way of its own. */
export const extractText = (html: string) =>
  new DOMParser().parseFromString(html, 'text/html').body.textContent.replace(/\s/g, '')

/** Returns the text unchanged if it contains an invalid `%` code. */
export function decodeUriOrKeep(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

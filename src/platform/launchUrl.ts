/** Opens an address outside the app: the browser, the app shop, the messenger that it belongs to. */
export const launchUrl = (address: string) => void window.open(address, '_blank', 'noopener')

const name = 'tab'

/** From now on the others know that this tab lives. Without locks (an address that isn't secure) each one takes itself for the only one. */
export const beKnown = () => void navigator.locks?.request(name, { mode: 'shared' }, () => new Promise(() => undefined))

export async function hasOtherTab() {
  const { held = [] } = (await navigator.locks?.query()) ?? {}
  return held.filter(lock => lock.name === name).length > 1
}

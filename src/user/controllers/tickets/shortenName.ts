/** Turns "ana souza lima" into "Ana S.". */
export function shortenName(name: string) {
  const [first = '', second] = name.trim().split(' ')
  const firstName = first.charAt(0).toUpperCase() + first.slice(1)
  return second ? `${firstName} ${second.charAt(0).toUpperCase()}.` : firstName
}

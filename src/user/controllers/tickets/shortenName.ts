/** "ana souza lima" -> "Ana S." */
export function shortenName(name: string) {
  const [first = '', second] = name.trim().split(' ')
  const capital = first.charAt(0).toUpperCase() + first.slice(1)
  return second ? `${capital} ${second.charAt(0).toUpperCase()}.` : capital
}

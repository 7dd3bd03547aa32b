/** By how much the shop's clock is ahead of the phone's: 0 while they agree. */
let offset = 0

/** Milliseconds within which a phone's clock is right: services differ too. */
const tolerance = 2 * 60_000

/** The present moment in milliseconds, also on a phone whose clock is hours off. Never for a span: it may jump. */
export const shopNow = () => Date.now() + offset

/** What time an answer says it is, between `asked` and `answered` by the phone's clock. */
export function syncShopClock(headers: Headers, asked: number, answered = Date.now()) {
  // one that was kept on its way is as old as it says
  const time = Date.parse(headers.get('date') ?? '') + Number(headers.get('age') ?? 0) * 1000
  if (Number.isNaN(time)) return
  const isRight = (shift: number) => time > asked + shift - tolerance && time < answered + shift + tolerance
  if (isRight(0)) offset = 0
  else if (!isRight(offset)) offset = time - answered
}

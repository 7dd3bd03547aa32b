export const wait = (milliseconds: number) => new Promise<void>(resolve => setTimeout(resolve, milliseconds))

/** Waits until the work is done, but at most `maxWait` milliseconds. Returns true if the work isn't done by then. */
export const isStillPendingAfter = (maxWait: number, work: Promise<unknown>) =>
  Promise.race([work.then(() => false), wait(maxWait).then(() => true)])

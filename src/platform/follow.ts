const harmless = ['accept', 'accept-language', 'content-type', 'user-agent']

type Ask = (address: string, init: RequestInit) => Promise<Response>

/** Asks a real service, and goes where it sends on. Another host gets none of the tokens and keys that were meant for it. */
export async function follow(address: string, init: RequestInit & { headers: Headers }, most = 5, ask: Ask = fetch) {
  for (let redirects = 0; ; redirects++) {
    const answer = await ask(address, { ...init, redirect: 'manual' })
    const place = answer.headers.get('location')
    if (answer.status < 300 || answer.status > 399 || !place || redirects === most) return answer

    const next = new URL(place, address)
    if (next.origin !== new URL(address).origin)
      init = { ...init, headers: new Headers([...init.headers].filter(([name]) => harmless.includes(name))) }
    // as browsers do it: only 307 and 308 send the body again
    if (answer.status < 307 && init.method !== 'HEAD') init = { ...init, method: 'GET', body: undefined }
    address = next.href
  }
}

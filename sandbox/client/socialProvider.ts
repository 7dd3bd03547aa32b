import { randomUUID } from 'node:crypto'
import { Hono } from 'hono'
import { escapeHtml } from './mailbox'

interface Person {
  nome: string
  email: string
}

const people: Person[] = [
  { nome: 'Ana Souza Lima', email: 'ana@torvale.sandbox' },
  { nome: 'Helena Castro Reis', email: 'helena@torvale.sandbox' },
]

const tokens = new Map<string, Person & { provider: string; endTime: number }>()

/**
 * Returns the person to whom a token belongs. Returns undefined if the token is from another provider, older than five
 * minutes or already used.
 */
export function redeemToken(provider: string, token: string): Person | undefined {
  const entry = tokens.get(token)
  tokens.delete(token)
  const isValid = !!entry && entry.provider === provider && entry.endTime >= Date.now()
  return isValid ? { nome: entry.nome, email: entry.email } : undefined
}

export function issueToken(provider: string, email: string) {
  const token = randomUUID()
  const person = people.find(person => person.email === email)
  if (person) tokens.set(token, { ...person, provider, endTime: Date.now() + 5 * 60_000 })
  return token
}

/**
 * The sign-in pages of all social accounts. When somebody has chosen an account, the page sends its token to the window
 * that opened the page, and closes.
 */
export const socialProvider = new Hono()
  .get('/:provider', c => {
    const provider = escapeHtml(c.req.param('provider'))
    const choices = people.map(({ nome, email }) => `<button name="email" value="${email}"><b>${nome}</b><br>${email}</button>`)
    return c.html(
      page(
        `Entrar com ${provider}`,
        `<p>Escolha uma conta para continuar na Torvale</p><form method="post">${choices.join('')}</form>`,
      ),
    )
  })
  .post('/:provider', async c => {
    const { email } = await c.req.parseBody()
    const token = issueToken(c.req.param('provider'), String(email))
    return c.html(page('Pronto', `<script>opener?.postMessage({ socialToken: '${token}' }, location.origin); close()</script>`))
  })

const page = (title: string, content: string) => `<!doctype html>
<html lang="pt-BR">
<meta name="viewport" content="width=device-width">
<meta name="color-scheme" content="light dark">
<title>${title}</title>
<style>
  body { max-width: 360px; margin: 15vh auto; padding: 0 20px; font: 16px/1.5 system-ui, sans-serif; text-align: center }
  h1 { font-size: 22px }
  button { width: 100%; margin-top: 12px; padding: 12px; border: 1px solid #8888; border-radius: 12px; background: none; color: inherit; font: inherit }
</style>
<h1>${title}</h1>
${content}
</html>`

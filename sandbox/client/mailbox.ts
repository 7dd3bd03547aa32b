import { Hono } from 'hono'

const mails: { to: string; text: string }[] = []

/** Receives every e-mail that the services send. */
export const mailbox = {
  send: (to: string, text: string) => void mails.unshift({ to, text }),
  newest: (to: string) => mails.find(mail => mail.to === to)?.text,
}

/** Shows the e-mails in a browser, at /services/https/mailbox.sandbox/ */
export const mailboxPage = new Hono().get('/', c =>
  c.html(
    `<!doctype html><meta name="viewport" content="width=device-width"><title>E-mails</title>
    <h1>E-mails</h1>${mails.map(({ to, text }) => `<p><b>${escapeHtml(to)}</b><br>${escapeHtml(text)}</p>`).join('') || 'Nenhum ainda.'}`,
  ),
)

export const escapeHtml = (text: string) => text.replace(/[&<>"]/g, character => `&#${character.charCodeAt(0)};`)

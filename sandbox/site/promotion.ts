/*
 * Serves a single HTML page at the path that the environment gives for the promotion. The page's
 * last link uses the same path, so a tap on it loads the page again.
 */
import { Hono } from 'hono'
import { environment } from '../environment'

/**
 * Both values are read once, when the module loads, so a later change of the environment reaches
 * neither the route nor the page.
 */
const { CAMPAIGN_NAME: name, PROMOTION_PAGE: path = '' } = environment

/** The store's web site. This stand-in only has the page of the promotion. */
export const storeSite = new Hono().get(path, c =>
  c.html(`<!doctype html>
<html lang="pt-BR">
  <head>
    <meta charset="utf-8">
    <meta name="viewport" content="width=device-width">
    <title>${name}</title>
    <style>body { margin: 0; font: 18px/1.5 sans-serif; text-align: center } main { padding: 24px } a { display: block; padding: 12px }</style>
  </head>
  <body>
    <div id="header">Torvale, o site</div>
    <div class="setHeightJs"></div>
    <main>
      <h1>${name}</h1>
      <p>A cada R$ 250,00 em compras, um número da sorte para concorrer a uma picape 0KM.</p>
      <a href="/furadeira">Furadeiras que participam</a>
      <a href="${path}">Atualizar</a>
    </main>
    <div id="footer">Rodapé do site</div>
  </body>
</html>`),
)

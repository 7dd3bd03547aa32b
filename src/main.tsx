import '@fontsource/poppins/latin-400.css'
import '@fontsource/poppins/latin-600.css'
import '@fontsource/poppins/latin-700.css'
import './appConfig/theme.css'
import './appConfig/base.css'
import { start } from './appConfig/start'
import { HomePage } from './home/pages/HomePage'
import { provide } from './routes/stack'

// the load page didn't wait for them; they stay above the styles of later pages, which go before them
const styles = document.querySelector<HTMLLinkElement>('link[media="not all"]')
if (styles) {
  const areThere = !!styles.sheet
  styles.media = 'all'
  if (!areThere) await new Promise(done => styles.addEventListener('load', done))
}

provide('HomePage', HomePage)
void start(document.getElementById('app')!)

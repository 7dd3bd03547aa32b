import './platform/oldEngine'
import '@fontsource/poppins/latin-400.css'
import '@fontsource/poppins/latin-600.css'
import '@fontsource/poppins/latin-700.css'
import './appConfig/theme.css'
import './appConfig/base.css'
import { startApp } from './appConfig/start'
import { HomePage } from './home/pages/HomePage'
import { registerPage } from './routes/stack'

registerPage('HomePage', HomePage)

// the load page didn't wait for them; they stay above the styles of later pages, which go before them
const styles = document.querySelector<HTMLLinkElement>('link[media="not all"]')
const isLate = styles && !styles.sheet
if (styles) styles.media = 'all'

// no `await` out here: WebKit would run later pages before the files that they are made of
const begin = () => void startApp(document.getElementById('app')!)
if (isLate) styles.addEventListener('load', begin)
else begin()

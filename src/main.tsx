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

// The build disables the stylesheet with `media="not all"`, so that the browser draws the load page in `index.html` without
// waiting for the styles. Enable them here. Don't move the `<link>`: the styles of later pages must come after it to override it.
const styles = document.querySelector<HTMLLinkElement>('link[media="not all"]')
const areStylesLoading = styles && !styles.sheet
if (styles) styles.media = 'all'

// This file must not use a top-level `await`. Otherwise WebKit runs the code of a lazily loaded page before the modules that this
// page imports.
const start = () => void startApp(document.getElementById('app')!)
if (areStylesLoading) styles.addEventListener('load', start)
else start()

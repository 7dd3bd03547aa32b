import '@fontsource/poppins/latin-400.css'
import '@fontsource/poppins/latin-600.css'
import '@fontsource/poppins/latin-700.css'
import './appConfig/theme.css'
import './appConfig/base.css'
import { start } from './appConfig/start'
import { HomePage } from './home/pages/HomePage'
import { provide } from './routes/stack'

provide('HomePage', HomePage)
void start(document.getElementById('app')!)

import { readFileSync } from 'node:fs'
import { defaults } from '../sandbox/environment'

/** `npm start` and `npm run phone` build for the store's own services: no journey buys there. */
export default function checkBuild() {
  if (!readFileSync('dist/index.html', 'utf8').includes(`"${defaults.URL_CHECKOUT}"`))
    throw new Error('dist/ asks the services of .env. Build it anew: STAND_INS=1 npx vite build')
}

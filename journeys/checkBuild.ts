import { readFileSync } from 'node:fs'
import { defaults } from '../sandbox/environment'

/**
 * Stops the journeys if `dist/` was built for the services in `.env`, as `npm start` and `npm run phone` do. Otherwise the tests
 * would place real orders.
 */
export default function checkBuild() {
  if (!readFileSync('dist/index.html', 'utf8').includes(`"${defaults.URL_CHECKOUT}"`))
    throw new Error('The app in dist/ uses the services in .env. Build it again with: STAND_INS=1 npx vite build')
}

// Runs the steps of `npm test` one after another, and stops at the first that fails.
import { spawnSync } from 'node:child_process'

// the app that the journeys open must not call real services
process.env.STAND_INS = '1'

const steps = {
  types: 'tsc --noEmit',
  lint: 'biome check --error-on-warnings',
  units: 'vitest run',
  build: 'vite build --logLevel warn',
  journeys: 'vitest run --config journeys/vitest.config.ts',
}

for (const [name, command] of Object.entries(steps)) {
  const start = Date.now()
  console.log(`\n— ${name}`)
  const { status } = spawnSync(command, { shell: true, stdio: 'inherit' })
  if (status !== 0) {
    console.error(`${name} failed`)
    process.exit(status ?? 1)
  }
  console.log(`${name}: ${((Date.now() - start) / 1000).toFixed(1)} s`)
}

// Types, lint, unit tests, the build and the journeys, in that order; the first that fails ends it.
import { spawnSync } from 'node:child_process'

// the build too: what the journeys open asks no real service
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

/*
 * Sets up Vitest for the journeys, with time limits long enough for real browsers. The root is the
 * folder above this one, so `include` and `globalSetup` are written relative to that, not to this
 * file.
 */
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'

export default defineConfig({
  root: fileURLToPath(new URL('..', import.meta.url)),
  resolve: {
    alias: [
      { find: /^#sandbox\//, replacement: fileURLToPath(new URL('../sandbox/', import.meta.url)) },
      { find: /^#\//, replacement: fileURLToPath(new URL('../src/', import.meta.url)) },
    ],
  },
  test: {
    include: ['journeys/**/*.test.ts'],
    globalSetup: './journeys/checkBuild.ts',
    testTimeout: 60_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 15_000 } },
    maxWorkers: 4,
    // these errors are expected, because some journeys interrupt connections
    onConsoleLog: log => !/The line is cut|gives no answer/.test(log),
  },
})

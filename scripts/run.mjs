// The project's commands. This runs before anything is installed, so it only uses Node itself.
import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'

const [command, ...rest] = process.argv.slice(2)

function run(line, ...args) {
  const done = spawnSync(line, args, { stdio: 'inherit', shell: process.platform === 'win32' })
  if (done.status !== 0) process.exit(done.status ?? 1)
}

const installed = 'node_modules/.package-lock.json'
if (!existsSync(installed) || statSync(installed).mtimeMs < statSync('package-lock.json').mtimeMs) {
  console.log('Installing packages …')
  run('npm', 'ci', '--no-audit', '--no-fund', '--loglevel=error')
}

// Only `build` is for real use: all other commands run against the stand-in server.
if (command !== 'build') process.env.HESTREL_SETTINGS ??= 'settings.sample.json'

const commands = {
  start: () => run('npx', 'vite', ...rest),
  build: () => run('npx', 'vite', 'build', ...rest),
  test: () => {
    run('npx', 'vue-tsc', '--noEmit')
    run('npx', 'oxlint', '--deny-warnings')
    run('npx', 'prettier', '--check', '--log-level=warn', '.')
    run('npx', 'vitest', 'run', ...rest)
  },
  journeys: () => {
    // Not `dist/`: this build only simulates doors and payments, and must never be deployed.
    process.env.HESTREL_BUILD = 'node_modules/.cache/journeys'
    run('npx', 'vite', 'build', '--logLevel=warn')
    run('npx', 'vitest', 'run', '--config', 'journeys/vitest.config.ts', ...rest)
  },
}
commands[command]()

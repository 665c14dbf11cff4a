/*
 * Sets up the test runs as three projects that inherit the shared plugins, aliases, mock handling
 * and time limits, and differ in which files they match and in which environment these run. The
 * file name decides the project: `.test.ts` runs in plain Node, `.test.tsx` under `src` gets a
 * simulated DOM, and `.e2e.ts` under `e2e` runs in Node without the clock import and setup files
 * of the other two.
 */
import { defineConfig } from 'vitest/config';
import { bundled, resolve, rolldownOptions, worklets } from './scripts/vite/reactNative.mts';

/**
 * `extends: true` makes a project inherit these root options, so a value is repeated only to
 * override it: `journeys` polls for 15 seconds instead of 30. A `.test.tsx` file outside `src`
 * matches no project and wouldn't run.
 */
export default defineConfig({
  plugins: [worklets],
  resolve,
  define: { __DEV__: 'true', 'process.env.EXPO_OS': '"web"' },
  test: {
    pool: 'threads',
    silent: 'passed-only',
    restoreMocks: true,
    // Long enough for a busy machine: only tests that hang time out.
    testTimeout: 120_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 30_000 } },
    deps: {
      optimizer: {
        client: {
          enabled: true,
          include: [...bundled, '@testing-library/react', '@testing-library/user-event'],
          rolldownOptions,
        },
      },
    },
    projects: [
      {
        extends: true,
        test: {
          name: 'logic',
          environment: 'node',
          include: ['{src,sandbox,lint,phone,scripts}/**/*.test.ts'],
          execArgv: ['--import', './scripts/vitest/clock.mjs'],
          setupFiles: ['./scripts/vitest/setup.ts'],
        },
      },
      {
        extends: true,
        test: {
          name: 'views',
          environment: 'happy-dom',
          include: ['src/**/*.test.tsx'],
          execArgv: ['--import', './scripts/vitest/clock.mjs'],
          setupFiles: ['./scripts/vitest/setup.ts', './scripts/vitest/setupViews.ts'],
        },
      },
      {
        extends: true,
        test: {
          name: 'journeys',
          environment: 'node',
          include: ['e2e/**/*.e2e.ts'],
          expect: { poll: { timeout: 15_000 } },
        },
      },
    ],
  },
});

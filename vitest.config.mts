import { defineConfig } from 'vitest/config';
import { bundled, resolve, rolldownOptions, worklets } from './scripts/vite/reactNative.mts';

export default defineConfig({
  plugins: [worklets],
  resolve,
  define: { __DEV__: 'true', 'process.env.EXPO_OS': '"web"' },
  test: {
    pool: 'threads',
    silent: 'passed-only',
    restoreMocks: true,
    // The builds run at the same time and take most of the machine.
    testTimeout: 20_000,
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
          include: ['{src,sandbox,lint,scripts}/**/*.test.ts'],
          setupFiles: ['./scripts/vitest/setup.ts'],
        },
      },
      {
        extends: true,
        test: {
          name: 'views',
          environment: 'happy-dom',
          include: ['src/**/*.test.tsx'],
          setupFiles: ['./scripts/vitest/setup.ts', './scripts/vitest/setupViews.ts'],
        },
      },
      {
        extends: true,
        test: {
          name: 'journeys',
          environment: 'node',
          include: ['e2e/**/*.e2e.ts'],
          testTimeout: 30_000,
          hookTimeout: 30_000,
        },
      },
    ],
  },
});

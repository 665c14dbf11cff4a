import { fileURLToPath } from 'node:url';
import { execa } from 'execa';
import { build } from 'vite';
import settings from '../../vitest.config.mjs';

const target = 'dist/benchMarket';

/** Measures the market code as its users get it, in a process that does nothing else. */
export const measureMarket = async () => {
  await build({
    configFile: false,
    publicDir: false,
    logLevel: 'error',
    resolve: settings.resolve,
    define: { ...settings.define, __DEV__: 'false' },
    ssr: { noExternal: true },
    build: {
      ssr: fileURLToPath(new URL('./measurements.ts', import.meta.url)),
      outDir: target,
      emptyOutDir: true,
      rolldownOptions: { shimMissingExports: true },
    },
  });
  await execa('node', ['--expose-gc', `${target}/measurements.js`], { stdio: 'inherit' });
};

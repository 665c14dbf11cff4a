import { execa } from 'execa';
import { build } from 'vite';
import settings from '../vitest.config.mjs';

/** Measures code as its users get it, in a process that does nothing else. */
export const measureInNode = async (entry: string, outDir: string) => {
  await build({
    configFile: false,
    publicDir: false,
    logLevel: 'error',
    resolve: settings.resolve,
    define: { ...settings.define, __DEV__: 'false' },
    ssr: { noExternal: true },
    build: { ssr: entry, outDir, emptyOutDir: true, rolldownOptions: { shimMissingExports: true } },
  });
  await execa('node', ['--expose-gc', `${outDir}/measurements.js`], { stdio: 'inherit' });
};

import { execa } from 'execa';
import { build } from 'vite';
import settings from '../vitest.config.mjs';

/** Runs the measurements of a folder beside this file: code as its users get it, in a process that does nothing else. */
export const measureInNode = async (folder: string) => {
  const outDir = `dist/bench/${folder}`;
  await build({
    configFile: false,
    publicDir: false,
    logLevel: 'error',
    resolve: settings.resolve,
    define: { ...settings.define, __DEV__: 'false' },
    ssr: { noExternal: true },
    build: {
      ssr: `bench/${folder}/measurements.ts`,
      outDir,
      emptyOutDir: true,
      rolldownOptions: { shimMissingExports: true },
    },
  });
  // What has fallen short, or broken, is told already: the others are measured all the same.
  const { exitCode } = await execa('node', ['--expose-gc', `${outDir}/measurements.js`], {
    stdio: 'inherit',
    reject: false,
  });
  if (exitCode !== 0) process.exitCode = 1;
};

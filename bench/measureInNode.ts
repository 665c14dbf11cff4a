import { execa } from 'execa';
import { build } from 'vite';
import settings from '../vitest.config.mjs';

/** Runs the benchmarks of a folder as a production build, in a process of its own. */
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
      // Some libraries re-export types as values.
      rolldownOptions: { shimMissingExports: true },
    },
  });
  // `--expose-gc` is for measuring memory. The process prints its own failures; the other benchmarks still run.
  const { exitCode } = await execa('node', ['--expose-gc', `${outDir}/measurements.js`], {
    stdio: 'inherit',
    reject: false,
  });
  if (exitCode !== 0) process.exitCode = 1;
};

import { readdir, readFile, rename, rm } from 'node:fs/promises';
import path from 'node:path';
import { originalPositionFor, TraceMap } from '@jridgewell/trace-mapping';
import { execa } from 'execa';
import { build } from 'vite';
import { buildSettings } from './buildSettings';

// What runs in the engine: the stand-in for the phone's native half, and the app as phones get it, but readable.

const folder = 'dist/standIn';

/** Built aside: whoever runs the old one at the same time keeps it whole. */
export const buildApp = async () => {
  const fresh = `${folder}.${process.pid}`;
  const options = ['--no-bytecode', '--no-minify', '--source-maps', '--output-dir', fresh];
  await execa('expo', ['export', '-p', 'android', ...options], {
    preferLocal: true,
    env: buildSettings,
  });
  await rm(folder, { recursive: true, force: true });
  await rename(fresh, folder);
};

const buildNativeHalf = async () => {
  const result = await build({
    configFile: false,
    logLevel: 'warn',
    build: {
      write: false,
      minify: false,
      target: 'es2022',
      lib: { entry: 'phone/native/main.ts', formats: ['iife'], name: 'nativeHalf' },
    },
  });
  const [file] = [result].flat().flatMap((output) => ('output' in output ? output.output : []));
  if (file?.type !== 'chunk') throw new Error('The native half was not built.');
  return file.code;
};

/** Who only hands on the call: React, the module loader. */
const isPlumbing = /metro-runtime|js-polyfills|ReactFabric-prod|scheduler|immediateShim/;

export interface Bundle {
  nativeHalf: string;
  app: string;
  /** The lines of a stack that lie in the app, as places in its sources. */
  placesOf: (stack: string) => Promise<string[]>;
}

export const readBundle = async (): Promise<Bundle> => {
  const scripts = path.join(folder, '_expo/static/js/android');
  const file = path.join(scripts, (await readdir(scripts)).find((name) => name.endsWith('.js')) ?? '');
  const [nativeHalf, app] = await Promise.all([buildNativeHalf(), readFile(file, 'utf8')]);
  let map: TraceMap | undefined;
  const placesOf = async (stack: string) => {
    map ??= new TraceMap(await readFile(`${file}.map`, 'utf8'));
    const found: string[] = [];
    for (const [, row, column] of stack.matchAll(/\bapp\.js:(\d+):(\d+)/g)) {
      const { source, line, name } = originalPositionFor(map, {
        line: Number(row),
        column: Number(column) - 1,
      });
      if (!source || isPlumbing.test(source)) continue;
      const place = source.replace(`${process.cwd()}/`, '').replace(/^\//, '');
      found.push(`${place}:${line}${name ? ` ${name}` : ''}`);
    }
    return found.slice(0, 12);
  };
  // Errors name the file that they come from by this.
  return { nativeHalf, app: `${app}\n//# sourceURL=app.js`, placesOf };
};

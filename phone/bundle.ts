import { readdir, readFile, rename, rm } from 'node:fs/promises';
import path from 'node:path';
import { FlattenMap, originalPositionFor, type TraceMap } from '@jridgewell/trace-mapping';
import { execa } from 'execa';
import { build } from 'vite';
import { buildSettings } from './buildSettings';

// Builds the two scripts that run in the engine: the native side of the phone, and the app. The app is not minified.

const folder = 'dist/standIn';

/** Builds into a new folder, which replaces the old one at the end: until then, phones can load the old build. */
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

/** Frames of React and the module loader, which are left out of stack traces. */
const plumbingSources = /metro-runtime|js-polyfills|ReactFabric-prod|scheduler|immediateShim/;

export interface Bundle {
  /** Script that stands in for the native side of the phone. */
  nativeHalf: string;
  app: string;
  /** Finds the source lines of a stack trace. */
  placesOf: (stack: string) => Promise<string[]>;
}

/** Reads the app that `buildApp` has built, and builds the native side. */
export const readBundle = async (): Promise<Bundle> => {
  const scripts = path.join(folder, '_expo/static/js/android');
  const file = path.join(scripts, (await readdir(scripts)).find((name) => name.endsWith('.js')) ?? '');
  const [nativeHalf, app] = await Promise.all([buildNativeHalf(), readFile(file, 'utf8')]);
  let map: TraceMap | undefined;
  const placesOf = async (stack: string) => {
    if (!stack) return [];
    map ??= FlattenMap(await readFile(`${file}.map`, 'utf8'));
    const found: string[] = [];
    for (const [, row, column] of stack.matchAll(/\bapp\.js:(\d+):(\d+)/g)) {
      // Columns start at 1 in stack traces, and at 0 in source maps.
      const { source, line, name } = originalPositionFor(map, {
        line: Number(row),
        column: Number(column) - 1,
      });
      if (!source || plumbingSources.test(source)) continue;
      const place = source.replace(`${process.cwd()}/`, '').replace(/^\//, '');
      found.push(`${place}:${line}${name ? ` ${name}` : ''}`);
    }
    return found.slice(0, 12);
  };
  // Stack traces contain this file name, by which `placesOf` finds the lines.
  return { nativeHalf, app: `${app}\n//# sourceURL=app.js`, placesOf };
};

import { readFileSync } from 'node:fs';
import react from '@vitejs/plugin-react';
import { defaultClientConditions, defineConfig, loadEnv, type Plugin } from 'vite';
import { contentPolicy } from './scripts/vite/contentPolicy.mts';
import { firstPage, homeChunk } from './scripts/vite/firstPage.mts';
import { laterChunk, laterImports, laterPages } from './scripts/vite/laterPages.mts';
import { noMetroLoader } from './scripts/vite/noMetroLoader.mts';
import { pureLibraries } from './scripts/vite/pureLibraries.mts';
import {
  bundled,
  headingLevels,
  resolve,
  rolldownOptions,
  textAlignment,
  worklets,
} from './scripts/vite/reactNative.mts';
import { singleMovingLists, singleViews } from './scripts/vite/singleViews.mts';

// The app for browsers: `vite` serves it with hot reload, `vite build` writes it to dist/web. Phones have Metro.

const { name, slug, version } = JSON.parse(readFileSync('app.json', 'utf8')).expo;

/** This file defines a global that Expo's modules need, although its package claims to have no side effects. */
const expoGlobal: Plugin = {
  name: 'expo global',
  transform: {
    filter: { id: /expo-modules-core\/build\/ensureNativeModulesAreInstalled/ },
    handler: (code) => ({ code, moduleSideEffects: true }),
  },
};

/** Warnings about libraries that can't be fixed here. */
const quiet: ReadonlySet<string | undefined> = new Set(['SHIMMED_EXPORT', 'MODULE_LEVEL_DIRECTIVE', 'EVAL']);

export default defineConfig(({ command, mode }) => {
  const isBuild = command === 'build';
  const settings = Object.entries(loadEnv(mode, process.cwd(), 'EXPO_PUBLIC_'));
  // Its build is CommonJS, which would add all of react-native-web to the first page.
  const list = { find: /^@shopify\/flash-list$/, replacement: '@shopify/flash-list/src/index.ts' };

  return {
    plugins: [
      laterPages,
      react(),
      worklets,
      textAlignment,
      headingLevels,
      expoGlobal,
      noMetroLoader,
      pureLibraries,
      singleViews,
      singleMovingLists,
      firstPage,
      // Last, as it moves the inline scripts of `firstPage`, too.
      contentPolicy(loadEnv(mode, process.cwd(), 'EXPO_PUBLIC_')),
    ],
    resolve: {
      ...resolve,
      alias: [...(isBuild ? [list] : []), ...resolve.alias],
      // The smaller build of rxjs.
      conditions: ['es2015', ...defaultClientConditions],
    },
    define: {
      __DEV__: String(!isBuild),
      'process.env.EXPO_OS': '"web"',
      'process.env.APP_MANIFEST': JSON.stringify({ name, slug, version }),
      'process.env.NODE_ENV': JSON.stringify(isBuild ? 'production' : 'development'),
      ...Object.fromEntries(settings.map(([key, value]) => [`process.env.${key}`, JSON.stringify(value)])),
      'process.env': '{}',
      global: 'globalThis',
    },
    optimizeDeps: { include: bundled, exclude: ['react-native-sortables'], rolldownOptions },
    build: {
      outDir: 'dist/web',
      emptyOutDir: true,
      // Keeps `light-dark()`, by which browsers choose the colours.
      cssTarget: 'esnext',
      reportCompressedSize: false,
      rolldownOptions: {
        moduleTypes: { '.js': 'jsx' },
        // Some libraries re-export types as values.
        shimMissingExports: true,
        onLog: (level, log, tell) => {
          if (!quiet.has(log.code)) tell(level, log);
        },
        preserveEntrySignatures: false,
        output: {
          codeSplitting: {
            // Small shared modules are copied into the files that need them, but still share their state.
            inlineChunks: { maxSize: 15_000 },
            groups: [
              { name: 'libraries', tags: ['$initial'], test: /node_modules/, priority: 2 },
              { name: 'start', tags: ['$initial'], priority: 1 },
              { name: homeChunk, test: /\/home\/HomePage\.tsx$/ },
              { name: laterChunk, test: laterImports },
            ],
          },
        },
      },
    },
  };
});

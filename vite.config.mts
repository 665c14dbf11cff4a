import { readFileSync } from 'node:fs';
import react from '@vitejs/plugin-react';
import { defaultClientConditions, defineConfig, loadEnv, type Plugin } from 'vite';
import { firstPage } from './scripts/vite/firstPage.mts';
import { laterChunk, laterImports, laterPages } from './scripts/vite/laterPages.mts';
import { noMetroLoader } from './scripts/vite/noMetroLoader.mts';
import { pureLibraries } from './scripts/vite/pureLibraries.mts';
import {
  bundled,
  headingLevels,
  resolve,
  rolldownOptions,
  textSides,
  worklets,
} from './scripts/vite/reactNative.mts';
import { singleMovingLists, singleViews } from './scripts/vite/singleViews.mts';

// The app for browsers: `vite` serves it with hot reload, `vite build` writes it to dist/web. Phones have Metro.

const { name, slug, version } = JSON.parse(readFileSync('app.json', 'utf8')).expo;

/** Expo's modules stand on a global that this file brings, though their package says that it does nothing. */
const expoGlobal: Plugin = {
  name: 'expo global',
  transform: {
    filter: { id: /expo-modules-core\/src\/ensureNativeModulesAreInstalled/ },
    handler: (code) => ({ code, moduleSideEffects: true }),
  },
};

/** What the bundler says of libraries, and what nobody can mend here. */
const quiet: ReadonlySet<string | undefined> = new Set(['SHIMMED_EXPORT', 'MODULE_LEVEL_DIRECTIVE', 'EVAL']);

export default defineConfig(({ command, mode }) => {
  const isBuild = command === 'build';
  const settings = Object.entries(loadEnv(mode, process.cwd(), 'EXPO_PUBLIC_'));
  // Its built form is CommonJS, which brings all of react-native-web to the first page.
  const list = { find: /^@shopify\/flash-list$/, replacement: '@shopify/flash-list/src/index.ts' };

  return {
    // The areas' cards are read as they are written.
    plugins: [
      laterPages,
      react(),
      worklets,
      textSides,
      headingLevels,
      expoGlobal,
      noMetroLoader,
      pureLibraries,
      singleViews,
      singleMovingLists,
      firstPage,
    ],
    resolve: {
      ...resolve,
      alias: [...(isBuild ? [list] : []), ...resolve.alias],
      // rxjs keeps its small form under this name.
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
      // Browsers choose the colours by `light-dark()`, which must stay as it is.
      cssTarget: 'esnext',
      reportCompressedSize: false,
      rolldownOptions: {
        moduleTypes: { '.js': 'jsx' },
        // Libraries hand on types as if they were values.
        shimMissingExports: true,
        onLog: (level, log, tell) => {
          if (!quiet.has(log.code)) tell(level, log);
        },
        preserveEntrySignatures: false,
        output: {
          codeSplitting: {
            // Small shared pieces travel inside the files that need them; their state is one all the same.
            inlineChunks: { maxSize: 15_000 },
            groups: [
              { name: 'libraries', tags: ['$initial'], test: /node_modules/, priority: 2 },
              { name: 'start', tags: ['$initial'], priority: 1 },
              { name: laterChunk, test: laterImports },
            ],
          },
        },
      },
    },
  };
});

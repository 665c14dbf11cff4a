/*
 * Serves the gallery as a web page: the plugin, resolving and bundling come from the shared React
 * Native setup, and `define` stands in for the globals that app code reads.
 */
import { defineConfig } from 'vite';
import { bundled, resolve, rolldownOptions, worklets } from '../scripts/vite/reactNative.mts';

/**
 * Each becomes a quoted literal in `define`; any other `process.env` name is read from `{}` and is
 * undefined.
 */
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));

export default defineConfig({
  root: import.meta.dirname,
  // Without its own cache, the gallery breaks an app that runs at the same time.
  cacheDir: '../node_modules/.vite/gallery',
  plugins: [worklets],
  resolve,
  define: {
    __DEV__: 'true',
    'process.env.EXPO_OS': '"web"',
    'process.env.NODE_ENV': '"development"',
    ...Object.fromEntries(settings.map(([name, value]) => [`process.env.${name}`, JSON.stringify(value)])),
    'process.env': '{}',
    global: 'globalThis',
  },
  optimizeDeps: {
    include: bundled,
    exclude: ['react-native-sortables'],
    entries: ['sections/*.tsx'],
    rolldownOptions,
  },
  server: { host: '127.0.0.1', fs: { allow: ['..'] } },
});

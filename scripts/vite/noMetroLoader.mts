import type { Plugin } from 'vite';

/**
 * Removes Expo's loader for further Metro bundles, which browsers don't use. Its `eval` would keep the bundler from shortening
 * any name in the libraries of the first page.
 */
export const noMetroLoader: Plugin = {
  name: 'no metro loader',
  apply: 'build',
  load: {
    filter: { id: /\/expo\/build\/async-require\/index\.js$/ },
    handler: () => 'export {};',
  },
};

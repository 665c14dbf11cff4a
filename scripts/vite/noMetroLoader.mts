import type { Plugin } from 'vite';

/**
 * Expo brings Metro's way to load further bundles, which nothing here asks for. It holds an `eval`, and the bundler may
 * shorten no name that an `eval` can see: with it, all libraries of the first page keep their long names.
 */
export const noMetroLoader: Plugin = {
  name: 'no metro loader',
  apply: 'build',
  load: {
    filter: { id: /\/expo\/src\/async-require\/index\.ts$/ },
    handler: () => 'export {};',
  },
};

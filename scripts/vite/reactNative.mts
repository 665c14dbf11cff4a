import { readFileSync } from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { transformAsync } from '@babel/core';
import type { DepOptimizationOptions, Plugin } from 'vite';

// How vite reads an app that is written for phones: shared by the tests and the gallery.

const root = fileURLToPath(new URL('../..', import.meta.url));

export const extensions = [
  '.web.tsx',
  '.web.ts',
  '.web.js',
  '.mjs',
  '.mts',
  '.ts',
  '.tsx',
  '.js',
  '.jsx',
  '.json',
];

/** Packages without a web side or a JavaScript entry; all others are bundled ahead, which makes the start quick. */
const notBundled = new Set([
  '@expo/metro-runtime',
  '@noble/ciphers',
  '@noble/hashes',
  'expo',
  'react-native',
  'react-native-nitro-modules',
  'react-native-pager-view',
  // Written for the worklets plugin.
  'react-native-sortables',
  'secure-remote-password',
]);
const { dependencies }: { dependencies: Record<string, string> } = JSON.parse(
  readFileSync(path.join(root, 'package.json'), 'utf8'),
);
export const bundled = [
  ...Object.keys(dependencies).filter((name) => !notBundled.has(name)),
  'react-dom/client',
  'secure-remote-password/client',
  'react/jsx-runtime',
  'react/jsx-dev-runtime',
];

/** Animations run on the phone's side: their functions need the worklets plugin, as in the app's own build. */
export const worklets: Plugin = {
  name: 'worklets',
  enforce: 'pre',
  async transform(code, id) {
    const file = id.split('?')[0] ?? id;
    const isOurs = /\.tsx?$/.test(file) && !file.includes('/node_modules/');
    if (!(isOurs || file.includes('/react-native-sortables/')) || !code.includes('react-native-reanimated'))
      return null;
    const result = await transformAsync(code, {
      filename: file,
      babelrc: false,
      configFile: false,
      sourceMaps: true,
      parserOpts: { plugins: ['typescript', 'jsx'] },
      plugins: ['react-native-worklets/plugin'],
    });
    return result?.code ? { code: result.code, map: JSON.stringify(result.map) } : null;
  },
};

/** Pictures inside libraries become their file name. */
const pictures = {
  name: 'pictures',
  resolveId: (id: string) =>
    /\.(png|jpe?g|gif|ttf|otf)$/.test(id) ? `\0picture:${path.basename(id)}.js` : null,
  load: (id: string) =>
    id.startsWith('\0picture:') ? `export default ${JSON.stringify(id.slice(9, -3))};` : null,
};

/** The app's own development server is not there: what talks to it stays silent. */
const noHotReload = {
  name: 'no hot reload',
  load: (id: string) =>
    /\/expo\/src\/async-require\/(messageSocket|setupHMR)\./.test(id) ? 'export {};' : null,
};

export const rolldownOptions: DepOptimizationOptions['rolldownOptions'] = {
  plugins: [pictures, noHotReload],
  shimMissingExports: true,
  moduleTypes: { '.js': 'jsx' },
  resolve: { extensions },
};

export const resolve = {
  alias: [
    { find: /^react-native$/, replacement: 'react-native-web' },
    {
      find: /^lucide-react-native\/icons\/(.+)$/,
      replacement: path.join(root, 'node_modules/lucide-react/dist/esm/icons/$1.mjs'),
    },
    { find: /^@\//, replacement: `${path.join(root, 'src')}/` },
  ],
  extensions,
  mainFields: ['browser', 'module', 'main'],
};

import { readdirSync } from 'node:fs';
import type { Plugin } from 'vite';

const views = new Set(readdirSync('node_modules/react-native-web/dist/exports'));

const importOne = (item: string) => {
  const [view = '', local = view] = item.split(/\s+as\s+/);
  return views.has(view)
    ? `import ${local} from 'react-native-web/dist/exports/${view}';`
    : `import { ${item} } from 'react-native';`;
};

/**
 * Asks for each view by its own file. One list names them all, and whatever any later page takes from there would come
 * with the first page.
 */
export const singleViews: Plugin = {
  name: 'single views',
  apply: 'build',
  transform: {
    filter: { code: /from\s*["']react-native["']/ },
    handler: (code) =>
      code.replaceAll(/import\s*\{([^}]*)\}\s*from\s*["']react-native["'];?/g, (_import, items: string) =>
        items
          .split(',')
          .map((item) => item.trim())
          .filter(Boolean)
          .map(importOne)
          .join(' '),
      ),
  },
};

/** Moving views name lists among them, and with these comes a fifth of all views. Ours move by another library. */
export const noMovingLists: Plugin = {
  name: 'no moving lists',
  apply: 'build',
  transform: {
    filter: { id: /react-native\/Animated\/Animated\.js/ },
    handler: (code) =>
      code
        .replaceAll(/^import (FlatList|SectionList) .*$/gm, '')
        .replaceAll(/^\s*(FlatList|SectionList),$/gm, ''),
  },
};

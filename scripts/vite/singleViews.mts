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
 * Imports each component of react-native-web from its own file. Its index would add the components of all pages to the first one.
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

const animatedViews = 'react-native-web/dist/vendor/react-native/Animated/components';

/** Does the same for lists within `Animated`, which make up a fifth of all components. */
export const singleMovingLists: Plugin = {
  name: 'single moving lists',
  apply: 'build',
  transform: {
    filter: { code: /\bAnimated\.(FlatList|SectionList)\b|AnimatedFlatList/ },
    handler: (code, id) => {
      if (id.includes('react-native/Animated/Animated.js'))
        return code
          .replaceAll(/^import (FlatList|SectionList) .*$/gm, '')
          .replaceAll(/^\s*(FlatList|SectionList),$/gm, '');
      const lists = new Set(
        Array.from(code.matchAll(/\bAnimated\.(FlatList|SectionList)\b/g), ([, list]) => list),
      );
      const imports = Array.from(
        lists,
        (list) => `import Moving${list} from '${animatedViews}/Animated${list}';`,
      );
      return imports.join('') + code.replaceAll(/\bAnimated\.(FlatList|SectionList)\b/g, 'Moving$1');
    },
  },
};

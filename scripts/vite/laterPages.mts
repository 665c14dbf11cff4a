import { readFile } from 'node:fs/promises';
import type { Plugin } from 'vite';

/** The ways to pages, `Deposit: () => import('…')`. What is loaded at start stays where it is. */
const ways = /(?<==> )import\('([^']+)'\)/g;
const firstPage = './screens/home/HomePage';

const query = '?pages';
export const laterImports = /\/src\/\w+\/area\.ts\?pages$/;
export const laterChunk = 'pages';

/**
 * An area's card tells how each of its pages is loaded. To browsers that is a long list, with all files that a page
 * needs, and the first page would bring the lists of all pages. They are moved into a file of their own, which comes
 * after it.
 */
export const laterPages: Plugin = {
  name: 'later pages',
  apply: 'build',
  enforce: 'pre',
  load: {
    filter: { id: laterImports },
    handler: async (id) => {
      const card = await readFile(id.slice(0, -query.length), 'utf8');
      return `export const pages = [${Array.from(card.matchAll(ways), ([way]) => `() => ${way}`)}];`;
    },
  },
  transform: {
    filter: { id: /\/src\/\w+\/area\.ts$/ },
    handler: (code, id) => {
      let place = -1;
      const card = code.replaceAll(ways, (way, source) => {
        place += 1;
        return source === firstPage ? way : `loadPage(${place})`;
      });
      return `const loadPage = async (place) => (await import('${id}${query}')).pages[place]();\n${card}`;
    },
  },
};

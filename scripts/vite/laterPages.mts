import { readFile } from 'node:fs/promises';
import type { Plugin } from 'vite';

/** Lazy imports of pages in `area.ts`, `Deposit: () => import('…')`, except for the home page. */
const pageImports = /(?<==> )import\('([^']+)'\)/g;
const firstPage = './screens/home/HomePage';

const query = '?pages';
export const laterImports = /\/src\/\w+\/area\.ts\?pages$/;
export const laterChunk = 'pages';

/**
 * Moves the lazy imports of all pages out of `area.ts` into a separate file. For browsers, each import lists all files that the
 * page needs, and the first page would have to load these lists for all pages.
 */
export const laterPages: Plugin = {
  name: 'later pages',
  apply: 'build',
  enforce: 'pre',
  load: {
    filter: { id: laterImports },
    handler: async (id) => {
      const card = await readFile(id.slice(0, -query.length), 'utf8');
      return `export const pages = [${Array.from(card.matchAll(pageImports), ([way]) => `() => ${way}`)}];`;
    },
  },
  transform: {
    filter: { id: /\/src\/\w+\/area\.ts$/ },
    handler: (code, id) => {
      let place = -1;
      const card = code.replaceAll(pageImports, (way, source) => {
        place += 1;
        return source === firstPage ? way : `loadPage(${place})`;
      });
      return `const loadPage = async (place) => (await import('${id}${query}')).pages[place]();\n${card}`;
    },
  },
};

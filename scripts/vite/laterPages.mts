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
      const areaCode = await readFile(id.slice(0, -query.length), 'utf8');
      return `export const pages = [${Array.from(areaCode.matchAll(pageImports), ([lazyImport]) => `() => ${lazyImport}`)}];`;
    },
  },
  transform: {
    filter: { id: /\/src\/\w+\/area\.ts$/ },
    handler: (code, id) => {
      let index = -1;
      const areaCode = code.replaceAll(pageImports, (lazyImport, source) => {
        index += 1;
        return source === firstPage ? lazyImport : `loadPage(${index})`;
      });
      return `const loadPage = async (place) => (await import('${id}${query}')).pages[place]();\n${areaCode}`;
    },
  },
};

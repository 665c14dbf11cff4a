import type { HtmlTagDescriptor, Plugin, Rolldown } from 'vite';
import { laterChunk } from './laterPages.mts';

/** The home page, with the code that it shares with other pages. */
export const homeChunk = 'home';

/** Preloads the texts of the user's language, or of the browser's. A wrong guess only costs a small download. */
const preloadTexts = (files: Record<string, string>) => `
      try {
        const texts = ${JSON.stringify(files)};
        const locale = localStorage.getItem('local/KEY_SETTING_LANGUAGE') ?? navigator.language;
        const href = texts[locale] ?? texts[locale.split('-')[0]] ?? texts.en;
        document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', crossOrigin: '', href }));
      } catch {}
    `;

/** A file and all its static imports. */
const withImports = (name: string, bundle: Rolldown.OutputBundle, found = new Set<string>()) => {
  if (found.has(name)) return found;
  found.add(name);
  const file = bundle[name];
  if (file?.type === 'chunk') for (const needed of file.imports) withImports(needed, bundle, found);
  return found;
};

/** Prefetches a file after the first page has loaded. */
const prefetchAfterLoad = (href: string) => `
      addEventListener('load', () =>
        document.head.append(Object.assign(document.createElement('link'), { rel: 'prefetch', crossOrigin: '', href: '${href}' })),
      );
    `;

/**
 * Preloads the home page and its texts together with the app. They are separate files, which the app would request only after its
 * start: a second round trip on slow connections.
 */
export const firstPage: Plugin = {
  name: 'first page',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler: (html, { bundle = {} }) => {
      const tags: HtmlTagDescriptor[] = [];
      const texts: Record<string, string> = {};
      for (const file of Object.values(bundle)) {
        const module = (file.type === 'chunk' && file.facadeModuleId) || '';
        const href = `/${file.fileName}`;
        const [, locale] = /\/([\w-]+)\.texts\.ts$/.exec(module) ?? [];
        if (locale) texts[locale] = href;
        if (file.name === homeChunk)
          for (const name of withImports(file.fileName, bundle))
            if (!html.includes(name))
              tags.push({
                tag: 'link',
                attrs: { rel: 'modulepreload', crossorigin: true, href: `/${name}` },
                injectTo: 'head',
              });
        if (file.name === laterChunk)
          tags.push({ tag: 'script', children: prefetchAfterLoad(href), injectTo: 'head' });
      }
      if (texts.en) tags.push({ tag: 'script', children: preloadTexts(texts), injectTo: 'head' });
      return tags;
    },
  },
};

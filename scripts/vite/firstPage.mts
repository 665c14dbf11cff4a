import type { HtmlTagDescriptor, Plugin, Rolldown } from 'vite';
import { laterChunk } from './laterPages.mts';

/** Asks for the texts of the user's language, or else the browser's. A wrong guess costs a small file, no more. */
const askForTexts = (files: Record<string, string>) => `
      try {
        const texts = ${JSON.stringify(files)};
        const locale = localStorage.getItem('local/KEY_SETTING_LANGUAGE') ?? navigator.language;
        const href = texts[locale] ?? texts[locale.split('-')[0]] ?? texts.en;
        document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', crossOrigin: '', href }));
      } catch {}
    `;

/** A file, and whatever it can't run without. */
const withImports = (name: string, bundle: Rolldown.OutputBundle, found = new Set<string>()) => {
  if (found.has(name)) return found;
  found.add(name);
  const file = bundle[name];
  if (file?.type === 'chunk') for (const needed of file.imports) withImports(needed, bundle, found);
  return found;
};

/** Has the browser fetch a file when all that the first page needs has arrived. */
const fetchLater = (href: string) => `
      addEventListener('load', () =>
        document.head.append(Object.assign(document.createElement('link'), { rel: 'prefetch', crossOrigin: '', href: '${href}' })),
      );
    `;

/**
 * The home page and its texts are files of their own, which the app asks for once it runs. On a slow line that is a
 * second trip before anything shows: the page asks for them together with the app.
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
        if (module.endsWith('/home/HomePage.tsx'))
          // What it shares with later pages may lie in files of their own.
          for (const name of withImports(file.fileName, bundle))
            if (!html.includes(name))
              tags.push({
                tag: 'link',
                attrs: { rel: 'modulepreload', crossorigin: true, href: `/${name}` },
                injectTo: 'head',
              });
        if (file.name === laterChunk)
          tags.push({ tag: 'script', children: fetchLater(href), injectTo: 'head' });
      }
      if (texts.en) tags.push({ tag: 'script', children: askForTexts(texts), injectTo: 'head' });
      return tags;
    },
  },
};

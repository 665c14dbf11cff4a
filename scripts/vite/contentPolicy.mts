import { createHash } from 'node:crypto';
import { writeFile } from 'node:fs/promises';
import path from 'node:path';
import type { Plugin } from 'vite';

const inlineScript = /\s*<script>([^]*?)<\/script>/g;

const originOf = (url = '') => (URL.canParse(url) ? new URL(url).origin : undefined);

/** An origin, and the same for streams. */
const withSocket = (origin: string) => [origin, origin.replace(/^http/, 'ws')];

/** Where the app may send requests: its own servers, and the few others that the build settings name. */
const requestTargets = (settings: Record<string, string>): string[] => {
  const domains = (settings.EXPO_PUBLIC_SERVER_DOMAINS ?? '').split(/[\s,]+/).filter(Boolean);
  const origins = [settings.EXPO_PUBLIC_SERVER_ORIGIN, settings.EXPO_PUBLIC_BETA_SERVER_ORIGIN].map(originOf);
  const others = [settings.EXPO_PUBLIC_REACHABILITY_URL, settings.EXPO_PUBLIC_GOOGLE_TOKEN_URL].map(originOf);
  const targets = [
    ...origins.flatMap((origin) => (origin ? withSocket(origin) : [])),
    ...domains.flatMap((domain) => [`https://${domain}`, `https://*.${domain}`].flatMap(withSocket)),
    ...others.flatMap((origin) => origin ?? []),
    // Testers may add languages from any site.
    ...(settings.EXPO_PUBLIC_DEBUG_SETTINGS === 'true' ? ['https:'] : []),
  ];
  return [...new Set(targets)];
};

/**
 * Allows only the app's own scripts, and requests only to the exchange: an injected script could otherwise read the user's tokens
 * and send them away. Inline scripts are moved into a file, as the policy could not tell them from injected ones.
 */
export const contentPolicy = (settings: Record<string, string>): Plugin => {
  let file = { name: '', code: '' };
  return {
    name: 'content policy',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler: (html) => {
        const code = [...html.matchAll(inlineScript)].map(([, script]) => `{${script}}`).join('\n');
        const hash = createHash('sha256').update(code).digest('hex').slice(0, 8);
        file = { name: `assets/begin-${hash}.js`, code };
        const policy = [
          "script-src 'self'",
          ["connect-src 'self' data: blob:", ...requestTargets(settings)].join(' '),
          "object-src 'none'",
          "base-uri 'none'",
        ].join('; ');
        return {
          html: html.replaceAll(inlineScript, ''),
          tags: [
            {
              tag: 'meta',
              attrs: { 'http-equiv': 'Content-Security-Policy', content: policy },
              injectTo: 'head-prepend',
            },
            {
              tag: 'link',
              attrs: { rel: 'preload', as: 'script', href: `/${file.name}` },
              injectTo: 'head-prepend',
            },
            // After the links to the app's files, so that these load at the same time. It still runs before them, as modules wait.
            { tag: 'script', attrs: { src: `/${file.name}` }, injectTo: 'head' },
          ],
        };
      },
    },
    writeBundle: ({ dir = '' }) => writeFile(path.join(dir, file.name), file.code),
  };
};

/*
 * Checks which articles are offered per language, and the fallback to English.
 */
import { expect, test, vi } from 'vitest';
import { futuresArticles } from './futuresArticles';

const help = 'https://help.test';

test.each([
  ['zh-CN', '资金费用', `${help}/zh/funding`],
  // Japanese has no articles of its own.
  ['ja', 'Funding Fee', `${help}/en/funding`],
])('in %s, offers the article "%s" only if it has an address', (locale, title, url) => {
  // Just one article has addresses, so a single section with a single item remains; the others
  // drop out, and `more` is undefined.
  const funding = { en: `${help}/en/funding`, 'zh-CN': `${help}/zh/funding` };
  vi.stubEnv('EXPO_PUBLIC_FUTURES_HELP', JSON.stringify({ funding }));
  expect(futuresArticles(locale)).toMatchObject([{ items: [{ title, url }], more: undefined }]);
  vi.stubEnv('EXPO_PUBLIC_FUTURES_HELP', '');
  expect(futuresArticles(locale)).toEqual([]);
  vi.unstubAllEnvs();
});

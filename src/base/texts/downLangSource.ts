import { isStaticFile } from '@/network/host/staticFile';
import { Constants } from '@/platform/build/constants';
import { isAddableLanguage } from '@/platform/build/languages';
import { httpClient } from '@/platform/connection/httpClient';
import { languageFolder } from '@/platform/store/languageFolder';
import { isMessages, type Messages } from './localeData';

const localeFile = /^([a-z]{2,3}(?:[-_][A-Za-z]{2,4})?)\.json$/;

/** Locale of a file by its name: "…/texts-fr.json" is "fr". */
const localeOf = (url: string, name?: string): string => {
  const file = name ?? new URL(url).pathname.split('/').pop()?.split('-').slice(-1)[0] ?? '';
  const locale = localeFile.exec(file)?.[1];
  if (!locale) throw new Error(`"${file}" does not name a language`);
  if (!isAddableLanguage(locale)) throw new Error(`The app has its own texts for "${locale}"`);
  // File names contain "zh_TW", but the app uses "zh-TW".
  return locale.replace('_', '-');
};

/**
 * Loads the texts of a file. Only builds for testers accept files from other sites: a text could claim that a deposit address has
 * changed.
 */
export const loadLanguageFile = async (
  url: string,
  onProgress?: (share: number) => void,
): Promise<Messages> => {
  if (!Constants.debugSettingEnabled && !isStaticFile(url))
    throw new Error('This file is not from the exchange');
  let reported = 0;
  const { data } = await httpClient.request({
    url,
    onProgress: (share) => {
      if (share - reported < 0.01) return;
      reported = share;
      onProgress?.(share);
    },
  });
  if (!isMessages(data)) throw new Error('This file holds no texts.');
  return data;
};

/** Adds a language from a file. `name`: name of the file, such as "ko.json", if the URL has none. Returns its locale. */
export const downLangSource = async (
  url: string,
  onProgress?: (share: number) => void,
  name?: string,
): Promise<string> => {
  const locale = localeOf(url, name);
  const texts = await loadLanguageFile(url, onProgress);
  // Phones store the texts. Browsers only store the URL, and load the texts at each start: their storage isn't protected, so
  // another user of the browser could have changed stored texts.
  await languageFolder.write(locale, JSON.stringify(languageFolder.isProtected ? texts : url));
  return locale;
};

import { parseStored } from '@/network/store/json';
import { languageFolder } from '@/platform/languageFolder';
import { isMessages, type LanguageInfo, type Messages } from './localeData';

/** A language that the user has added, with English for what it lacks; English when there is no such language. */
export const createCustomLang = async (locale: string, english: Messages): Promise<LanguageInfo> => {
  const texts = parseStored(await languageFolder.read(locale).catch(() => undefined));
  return isMessages(texts) && Object.keys(texts).length
    ? { locale, message: { ...english, ...texts } }
    : { locale: 'en', message: english };
};

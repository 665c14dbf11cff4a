import { firstValueFrom } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { tradeConfig } from '@/base/trade/tradeConfig';
import { parseStored } from '@/network/store/json';
import { Constants } from '@/platform/build/constants';
import { isAddableLanguage } from '@/platform/build/languages';
import { languageFolder } from '@/platform/store/languageFolder';
import { AppLangConfig } from './AppLangConfig';
import { isBuiltIn, loadMissingTexts } from './loadTexts';
import { isMessages, type LanguageInfo, type Messages } from './localeData';
import { RemoteTranslations } from './RemoteTranslations';

/** Developers can show the ids of texts instead of the texts. */
const isKeysShown = async () =>
  Constants.debugSettingEnabled &&
  firstValueFrom(LocalStorage.getObject(LocalStorageKey.KEY_DEBUG_SETTING_I18n_SHOW_KEY, false));

const isOffered = (locale: string) =>
  AppLangConfig.getSupportLanguageItems().some(({ key }) => key === locale);

/**
 * Phones store the texts themselves. In browsers, other users could change stored texts, so only the URL of the file is stored, and
 * the texts are loaded at each start.
 */
const readAddedTexts = async (locale: string): Promise<unknown> => {
  const stored = parseStored<unknown>(await languageFolder.read(locale).catch(() => undefined));
  if (languageFolder.isProtected) return stored;
  const url = stored;
  if (typeof url !== 'string') return undefined;
  const { loadLanguageFile } = await import('./downLangSource');
  return loadLanguageFile(url);
};

/** Texts of a language that the user has added. English if there is none. */
const createCustomLang = async (locale: string): Promise<LanguageInfo> => {
  const texts = await readAddedTexts(locale);
  return isMessages(texts) && Object.keys(texts).length
    ? { locale, message: texts }
    : { locale: 'en', message: {} };
};

/**
 * Texts that override those of the app: from a language that the user has added, or corrected ones. Corrections are added to
 * `current`, the texts that are already loaded.
 */
const readOwnTexts = async (locale: string, current?: Messages): Promise<LanguageInfo> => {
  // The Dunra edition offers fewer languages, and has neither added languages nor corrections.
  if (Constants.isDunra) return { locale: isOffered(locale) ? locale : 'en', message: {} };
  const isCustom = isAddableLanguage(locale) && (tradeConfig.read().setting_custom_lang ?? true);
  const info = isCustom
    ? await createCustomLang(locale)
    : { locale: isBuiltIn(locale) ? locale : 'en', message: {} };
  // Adds corrected texts from the server. It ignores its second argument.
  return RemoteTranslations.finalTranslationResolver(info, info.message, current);
};

/** Loads a language: a built-in one, one that the user has added, or English. For `current`, see `readOwnTexts`. */
export const createAppLangInfo = async (requested: string, current?: Messages): Promise<LanguageInfo> => {
  const locale = requested === 'en-US' ? 'en' : requested;
  if (await isKeysShown()) return { locale, message: {} };
  return loadMissingTexts({ ...(await readOwnTexts(locale, current)), loadedPacks: new Set() });
};

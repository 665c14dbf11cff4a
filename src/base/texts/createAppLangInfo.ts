import { firstValueFrom } from 'rxjs';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { Constants } from '@/platform/constants';
import { tradeConfig } from '../tradeConfig/tradeConfig';
import { createCustomLang } from './createCustomLang';
import { packs } from './generated/packs';
import type { LanguageInfo, Messages } from './localeData';
import { RemoteTranslations } from './RemoteTranslations';

type LoadTexts = () => Promise<{ default: Messages }>;

const findPack = (name: string): { first: LoadTexts; rest: LoadTexts } | undefined =>
  Object.hasOwn(packs, name) ? packs[name as keyof typeof packs] : undefined;

/** The texts of one of the app's own packs; nothing for any other. */
const readTexts = async (name: string, isFirst: boolean): Promise<Messages | undefined> => {
  const pack = findPack(name);
  if (!pack) return undefined;
  const parts = await Promise.all(isFirst ? [pack.first()] : [pack.first(), pack.rest()]);
  return Object.assign({}, ...parts.map((part) => part.default));
};

/** Developers can see the ids of the texts in place of the texts. */
const isKeysShown = () =>
  firstValueFrom(LocalStorage.getObject(LocalStorageKey.KEY_DEBUG_SETTING_I18n_SHOW_KEY, false));

/** A language that the app itself does not speak. */
const readOtherLanguage = async (locale: string, isFirst: boolean): Promise<LanguageInfo> => {
  const english = (await readTexts('en', isFirst)) ?? {};
  const isCustomAllowed = tradeConfig.read().setting_custom_lang ?? true;
  return isCustomAllowed ? await createCustomLang(locale, english) : { locale: 'en', message: english };
};

/** The language that a locale gets: its own, one that the user has added, or English. */
export const createAppLangInfo = async (
  requested: string,
  current?: Messages,
  isFirst = false,
): Promise<LanguageInfo> => {
  const locale = requested === 'en-US' ? 'en' : requested;
  if (await isKeysShown()) return { locale, message: {} };
  if (Constants.isDunra) {
    const own = await readTexts(`${locale}.dunra`, isFirst);
    if (own) return { locale, message: own, isFirst };
    return { locale: 'en', message: (await readTexts('en.dunra', isFirst)) ?? {}, isFirst };
  }
  const message = await readTexts(locale, isFirst);
  const info = message ? { locale, message } : await readOtherLanguage(locale, isFirst);
  return { ...(await RemoteTranslations.finalTranslationResolver(info, info.message, current)), isFirst };
};

import { firstValueFrom } from 'rxjs';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { Constants } from '@/platform/constants';
import { tradeConfig } from '../tradeConfig/tradeConfig';
import { createCustomLang } from './customLanguages';
import { packs } from './generated/packs';
import type { LanguageInfo, Messages } from './localeData';
import { RemoteTranslations } from './RemoteTranslations';

const findPack = (name: string): (() => Promise<{ default: Messages }>) | undefined =>
  Object.hasOwn(packs, name) ? packs[name as keyof typeof packs] : undefined;

/** The language of one of the app's own packs; nothing for any other. */
const readPack = async (locale: string, name = locale): Promise<LanguageInfo | undefined> => {
  const pack = await findPack(name)?.();
  return pack && { locale, message: pack.default };
};

/** Developers can see the ids of the texts in place of the texts. */
const isKeysShown = () =>
  firstValueFrom(LocalStorage.getObject(LocalStorageKey.KEY_DEBUG_SETTING_I18n_SHOW_KEY, false));

/** The language that a locale gets: its own, one that the user has added, or English. */
export const createAppLangInfo = async (requested: string, current?: Messages): Promise<LanguageInfo> => {
  const locale = requested === 'en-US' ? 'en' : requested;
  if (await isKeysShown()) return { locale, message: {} };
  if (Constants.isDunra) {
    const own = await readPack(locale, `${locale}.dunra`);
    return own ?? (await readPack('en', 'en.dunra')) ?? { locale: 'en', message: {} };
  }
  const english = (await packs.en()).default;
  const isCustomAllowed = tradeConfig.read().setting_custom_lang ?? true;
  const info =
    (await readPack(locale)) ??
    (isCustomAllowed ? await createCustomLang(locale, english) : { locale: 'en', message: english });
  return await RemoteTranslations.finalTranslationResolver(info, english, current);
};

import { AppState } from 'react-native';
import { catchError, filter, from, map, type Observable, of, switchMap } from 'rxjs';
import { DateFormatter } from '@/network/date/DateFormatter';
import { HostConfigManager } from '@/network/host/HostConfigManager';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { Constants } from '@/platform/constants';
import { setNativeLocale } from '@/platform/nativeLocale';
import { EventType, HomePageEvent } from '../home/HomePageEvent';
import { type Action, dispatch, runEffect } from '../store/store';
import { AppLangConfig } from './AppLangConfig';
import { createAppLangInfo } from './createAppLangInfo';
import { LANGUAGE_LOADED, type LanguageInfo, localeData, REFRESH_LANGUAGE } from './localeData';
import { RemoteTranslations } from './RemoteTranslations';

const loaded = (data?: LanguageInfo): Action => ({ type: LANGUAGE_LOADED, data });

/** Loads the language that was asked for last, and remembers it. */
const epic = (actions: Observable<Action>) =>
  actions.pipe(
    filter(({ type }) => type === REFRESH_LANGUAGE),
    switchMap(({ data }) =>
      from(createAppLangInfo(String(data))).pipe(
        map((info) => {
          LocalStorage.set(LocalStorageKey.KEY_SETTING_LANGUAGE, info.locale);
          return loaded(info);
        }),
        catchError(() => of(loaded())),
      ),
    ),
  );

export const AppLang = {
  epic,
  availableActions: {
    updateAppLanguage: (locale: string) => dispatch(REFRESH_LANGUAGE, locale),
  },
};

/** The choice that fits the phone's language best. */
const closestLanguage = (locale: string): string => {
  const keys = AppLangConfig.getSupportLanguageItems().map(({ key }) => key);
  if (/^zh\b/.test(locale)) return /Hant|TW|HK|MO/.test(locale) ? 'zh-TW' : 'zh-CN';
  return keys.find((key) => key === locale) ?? keys.find((key) => key === locale.split('-')[0]) ?? locale;
};

/** Speaks to the user in another language, everywhere and at once. */
export const changeNewLang = (locale: string) => {
  Constants.locale = locale;
  AppLang.availableActions.updateAppLanguage(locale);
  DateFormatter.setLang(locale);
  setNativeLocale(locale);
  HostConfigManager.shared.refreshConfig();
  HomePageEvent.instance.sendCommand({ type: EventType.setLang, value: locale });
};

const refreshTexts = async () => {
  const { locale, message } = localeData.read();
  const isNewer = await RemoteTranslations.debouncedCheckRemoteTransUpdates(locale);
  if (!isNewer || localeData.read().locale !== locale) return;
  dispatch(LANGUAGE_LOADED, await createAppLangInfo(locale, message));
};

/** Puts the user's language in force, or else the phone's. Settles when the first page can speak it. */
export const initAppLang = async () => {
  runEffect(AppLang.epic);
  Constants.locale = closestLanguage(Constants.locale);
  DateFormatter.setLang(Constants.locale);
  setNativeLocale(Constants.locale);
  const info = await createAppLangInfo(Constants.locale, undefined, true);
  dispatch(LANGUAGE_LOADED, info);
  if (Constants.isDunra) return;
  AppState.addEventListener('change', (state) => {
    if (state === 'active') void refreshTexts().catch(() => undefined);
  });
};

import { AppState } from 'react-native';
import { catchError, filter, from, map, type Observable, of, switchMap } from 'rxjs';
import { HostConfigManager } from '@/network/host/HostConfigManager';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { Constants } from '@/platform/constants';
import { EventType, HomePageEvent } from '../home/HomePageEvent';
import { type Action, dispatch, runEffect } from '../store/store';
import { withinTime } from '@/network/withinTime';
import { AppLangConfig } from './AppLangConfig';
import { createAppLangInfo } from './createAppLangInfo';
import { LANGUAGE_LOADED, type LanguageInfo, localeData, REFRESH_LANGUAGE } from './localeData';
import { putInForce, speak } from './putInForce';
import { RemoteTranslations } from './RemoteTranslations';

const loaded = (data?: LanguageInfo): Action => ({ type: LANGUAGE_LOADED, data });

/** At start nobody looks at an empty screen for longer: English stands in. */
const startPatience = 5000;

/** Where another language than the chosen one is in force, nothing is left half changed. */
const settle = (locale: string) => {
  if (locale === Constants.locale) return;
  Constants.locale = locale;
  speak(locale);
  HostConfigManager.shared.refreshConfig();
};

/** Loads the language that was asked for last, and remembers it. One that can't be had leaves the old one. */
const epic = (actions: Observable<Action>) =>
  actions.pipe(
    filter(({ type }) => type === REFRESH_LANGUAGE),
    switchMap(({ data }) =>
      from(withinTime(createAppLangInfo(String(data)))).pipe(
        map((info) => {
          LocalStorage.set(LocalStorageKey.KEY_SETTING_LANGUAGE, info.locale);
          settle(info.locale);
          return loaded(info);
        }),
        catchError(() => {
          settle(localeData.read().locale);
          return of(loaded());
        }),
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
  speak(locale);
  HostConfigManager.shared.refreshConfig();
  HomePageEvent.instance.sendCommand({ type: EventType.setLang, value: locale });
};

const refreshTexts = async () => {
  const { locale, message } = localeData.read();
  const isNewer = await RemoteTranslations.debouncedCheckRemoteTransUpdates(locale);
  if (!isNewer || localeData.read().locale !== locale) return;
  dispatch(LANGUAGE_LOADED, await createAppLangInfo(locale, message));
};

const readFirst = (locale: string) => withinTime(createAppLangInfo(locale, undefined, true), startPatience);

/** Puts the user's language in force, or else the phone's. Settles when the first page can speak. */
export const initAppLang = async () => {
  runEffect(AppLang.epic);
  Constants.locale = closestLanguage(Constants.locale);
  try {
    const info = await readFirst(Constants.locale);
    Constants.locale = info.locale;
    putInForce(info);
  } catch {
    // The language comes with the rest of the texts.
    putInForce(await readFirst('en'));
  }
  if (Constants.isDunra) return;
  AppState.addEventListener('change', (state) => {
    if (state === 'active') void refreshTexts().catch(() => undefined);
  });
};

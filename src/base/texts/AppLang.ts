import { AppState } from 'react-native';
import {
  catchError,
  defer,
  filter,
  from,
  map,
  type Observable,
  of,
  retry,
  type Subscription,
  switchMap,
} from 'rxjs';
import { EventType, HomePageEvent } from '@/base/route/HomePageEvent';
import { type Action, dispatch, isAction, runEffect } from '@/base/store/store';
import { dateStyle } from '@/network/date/dateStyle';
import { HostConfigManager } from '@/network/host/HostConfigManager';
import { currentValueOf } from '@/network/store/currentValueOf';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { withTimeout } from '@/network/withTimeout';
import { Constants } from '@/platform/build/constants';
import { setNativeLocale } from '@/platform/device/nativeLocale';
import { AppLangConfig } from './AppLangConfig';
import { createAppLangInfo } from './createAppLangInfo';
import { LANGUAGE_LOADED, type LanguageInfo, localeData, REFRESH_LANGUAGE } from './localeData';
import { RemoteTranslations } from './RemoteTranslations';

const loaded = (data?: LanguageInfo): Action => ({ type: LANGUAGE_LOADED, data });

/** Dates, and the phone's or the page's own words and direction, go with the texts. */
const speak = (locale: string) => {
  dateStyle.setLang(locale);
  setNativeLocale(locale);
};

const putInForce = (info: LanguageInfo) => {
  speak(info.locale);
  dispatch(LANGUAGE_LOADED, info);
};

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
    filter((action) => isAction(action, REFRESH_LANGUAGE)),
    switchMap(({ data }) =>
      from(withTimeout(createAppLangInfo(data))).pipe(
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

/** What the user has chosen, or else what fits the phone's language best. */
const languageAtStart = (): string => {
  const { locale } = Constants;
  if (currentValueOf(LocalStorage.get(LocalStorageKey.KEY_SETTING_LANGUAGE)) === locale) return locale;
  const keys = AppLangConfig.getSupportLanguageItems().map(({ key }) => key);
  // Where a script is named, it counts for more than the region.
  if (/^zh\b/.test(locale)) return /Hant|^(?!.*Hans).*(TW|HK|MO)/.test(locale) ? 'zh-TW' : 'zh-CN';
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

const readFirst = (locale: string) => withTimeout(createAppLangInfo(locale), startPatience);

/** English stands in for a language that was late: it takes its place as soon as it can, unless the user chose anew. */
const bringLate = (locale: string) =>
  defer(() => createAppLangInfo(locale))
    .pipe(retry({ count: 5, delay: 2000 }))
    .subscribe({
      next: (info) => {
        if (Constants.locale === locale && localeData.read().locale !== locale) putInForce(info);
      },
      error: () => settle(localeData.read().locale),
    });

let choices: Subscription | undefined;

/** Puts the user's language in force, or else the phone's. Settles when the first page can speak. */
export const initAppLang = async () => {
  // A start that fails is tried again.
  choices ??= runEffect(AppLang.epic);
  const locale = languageAtStart();
  Constants.locale = locale;
  try {
    const info = await readFirst(locale);
    Constants.locale = info.locale;
    putInForce(info);
  } catch {
    putInForce(await readFirst('en'));
    bringLate(locale);
  }
  if (Constants.isDunra) return;
  AppState.addEventListener('change', (state) => {
    if (state === 'active') void refreshTexts().catch(() => undefined);
  });
};

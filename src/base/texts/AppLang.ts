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
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { type Action, dispatch, isAction, runEffect } from '@/base/store/store';
import { dateStyle } from '@/network/date/dateStyle';
import { HostConfigManager } from '@/network/host/HostConfigManager';
import { currentValueOf } from '@/network/store/currentValueOf';
import { withTimeout } from '@/network/withTimeout';
import { Constants } from '@/platform/build/constants';
import { isAddableLanguage } from '@/platform/build/languages';
import { device } from '@/platform/device/device';
import { setNativeLocale } from '@/platform/device/nativeLocale';
import { languageFolder } from '@/platform/store/languageFolder';
import { closestLanguage } from './closestLanguage';
import { createAppLangInfo } from './createAppLangInfo';
import { keepTextsCorrected } from './keepTextsCorrected';
import { LANGUAGE_LOADED, type LanguageInfo, localeData, REFRESH_LANGUAGE } from './localeData';

// How the language changes: `changeNewLang` sets the new locale at once, and dispatches `REFRESH_LANGUAGE`. `epic` then loads the
// texts, and dispatches `LANGUAGE_LOADED`. If that fails, it resets the locale, and the current texts stay. At start, `initAppLang`
// loads the texts itself.

/** Reports the end of a language change, for which the settings page waits. Without data, the current language stays. */
const languageLoaded = (data?: LanguageInfo): Action => ({ type: LANGUAGE_LOADED, data });

/** Sets the language of dates, of system controls, and of the web page. */
const setSystemLanguage = (locale: string) => {
  dateStyle.setLang(locale);
  setNativeLocale(locale);
};

/** Shows loaded texts, in views and system controls. */
const showLanguage = (info: LanguageInfo) => {
  setSystemLanguage(info.locale);
  dispatch(LANGUAGE_LOADED, info);
};

/** Milliseconds to wait for the language at start before English is used instead. */
const startTimeout = 5000;

/**
 * `changeNewLang` sets the requested locale before its texts are loaded. This corrects it if they couldn't be loaded, and those in
 * use are in another language.
 */
const matchLocaleToTexts = (locale: string) => {
  if (locale === Constants.locale) return;
  Constants.locale = locale;
  setSystemLanguage(locale);
  // The hosts can depend on the language.
  HostConfigManager.shared.refreshConfig();
};

/** Reacts to `REFRESH_LANGUAGE`: loads the selected language, and stores the choice. Keeps the current one if that fails. */
const epic = (actions: Observable<Action>) =>
  actions.pipe(
    filter((action) => isAction(action, REFRESH_LANGUAGE)),
    switchMap(({ data }) =>
      from(withTimeout(createAppLangInfo(data))).pipe(
        map((info) => {
          LocalStorage.set(LocalStorageKey.KEY_SETTING_LANGUAGE, info.locale);
          matchLocaleToTexts(info.locale);
          return languageLoaded(info);
        }),
        catchError(() => {
          matchLocaleToTexts(localeData.read().locale);
          return of(languageLoaded());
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

/** The user's choice, or else the best match for the phone's language. */
const initialLanguage = (): string => {
  const { locale } = Constants;
  // `Constants.locale` starts as the stored choice, or else as the language of the phone.
  const isChosen = currentValueOf(LocalStorage.get(LocalStorageKey.KEY_SETTING_LANGUAGE)) === locale;
  return isChosen ? locale : closestLanguage(locale);
};

/** Changes the language of the whole app. */
export const changeNewLang = (locale: string) => {
  Constants.locale = locale;
  AppLang.availableActions.updateAppLanguage(locale);
  setSystemLanguage(locale);
  HostConfigManager.shared.refreshConfig();
  HomePageEvent.instance.sendCommand({ type: EventType.setLang, value: locale });
};

/**
 * Removes the languages that the user has added from files. Called at sign-out, as the next user of the device couldn't know that
 * the texts don't come with the app, and may be false.
 */
export const removeAddedLanguages = async () => {
  await languageFolder.clear();
  if (isAddableLanguage(Constants.locale)) changeNewLang(closestLanguage(device.locale));
};

const loadInitial = (locale: string) => withTimeout(createAppLangInfo(locale), startTimeout);

/** Loads a language that was late at start, and replaces English unless the user has changed the language meanwhile. */
const loadLater = (locale: string) =>
  defer(() => createAppLangInfo(locale))
    .pipe(retry({ count: 5, delay: 2000 }))
    .subscribe({
      next: (info) => {
        if (Constants.locale === locale && localeData.read().locale !== locale) showLanguage(info);
      },
      error: () => matchLocaleToTexts(localeData.read().locale),
    });

let subscription: Subscription | undefined;

/** Loads the language at start. Resolves when the first page can be shown. */
export const initAppLang = async () => {
  // Subscribed once, as a failed start is repeated.
  subscription ??= runEffect(AppLang.epic);
  const locale = initialLanguage();
  Constants.locale = locale;
  try {
    const info = await loadInitial(locale);
    Constants.locale = info.locale;
    showLanguage(info);
  } catch {
    // `Constants.locale` stays the requested language. `loadLater` compares it, to detect that the user has selected another one.
    showLanguage(await loadInitial('en'));
    loadLater(locale);
  }
  keepTextsCorrected();
};

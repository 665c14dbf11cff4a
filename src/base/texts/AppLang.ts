import { catchError, filter, from, map, type Observable, of, switchMap } from 'rxjs';
import { EventType, HomePageEvent } from '@/base/route/HomePageEvent';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { type Action, dispatch, isAction } from '@/base/store/store';
import { dateStyle } from '@/network/date/dateStyle';
import { HostConfigManager } from '@/network/host/HostConfigManager';
import { withTimeout } from '@/network/withTimeout';
import { Constants } from '@/platform/build/constants';
import { isAddableLanguage } from '@/platform/build/languages';
import { device } from '@/platform/device/device';
import { setNativeLocale } from '@/platform/device/nativeLocale';
import { languageFolder } from '@/platform/store/languageFolder';
import { closestLanguage } from './closestLanguage';
import { createAppLangInfo } from './createAppLangInfo';
import { LANGUAGE_LOADED, type LanguageInfo, localeData, REFRESH_LANGUAGE } from './localeData';

// How the language changes while the app runs. `Constants.locale` is the requested language, and changes at once. `localeData` has
// the texts that are shown. They change once the new ones have loaded. If that fails, the app returns to the language of the texts.

/** Reports the end of a language change, for which the settings page waits. Without data, the current language stays. */
const languageLoaded = (data?: LanguageInfo): Action => ({ type: LANGUAGE_LOADED, data });

/** Sets the language of dates, of system controls, and of the web page. */
export const setSystemLanguage = (locale: string) => {
  dateStyle.setLang(locale);
  setNativeLocale(locale);
};

/** Called when loading has ended. If the texts aren't in the requested language, their language becomes the requested one. */
export const settleLocale = (shownLocale: string) => {
  if (shownLocale === Constants.locale) return;
  Constants.locale = shownLocale;
  setSystemLanguage(shownLocale);
  // The hosts can depend on the language.
  HostConfigManager.shared.refreshConfig();
};

/** Reacts to `REFRESH_LANGUAGE`: loads the requested language, and stores the choice. */
const epic = (actions: Observable<Action>) =>
  actions.pipe(
    filter((action) => isAction(action, REFRESH_LANGUAGE)),
    switchMap(({ data: requestedLocale }) =>
      from(withTimeout(createAppLangInfo(requestedLocale))).pipe(
        map((info) => {
          LocalStorage.set(LocalStorageKey.KEY_SETTING_LANGUAGE, info.locale);
          // English, if there are no texts in the requested language.
          settleLocale(info.locale);
          return languageLoaded(info);
        }),
        catchError(() => {
          settleLocale(localeData.read().locale);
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

import { defer, retry, type Subscription } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { dispatch, runEffect } from '@/base/store/store';
import { currentValueOf } from '@/network/store/currentValueOf';
import { withTimeout } from '@/network/withTimeout';
import { Constants } from '@/platform/build/constants';
import { AppLang, setSystemLanguage, settleLocale } from './AppLang';
import { closestLanguage } from './closestLanguage';
import { createAppLangInfo } from './createAppLangInfo';
import { keepTextsCorrected } from './keepTextsCorrected';
import { LANGUAGE_LOADED, type LanguageInfo, localeData } from './localeData';

/** The user's choice, or else the best match for the phone's language. */
const initialLanguage = (): string => {
  const { locale } = Constants;
  // `Constants.locale` starts as the stored choice, or else as the language of the phone.
  const isChosen = currentValueOf(LocalStorage.get(LocalStorageKey.KEY_SETTING_LANGUAGE)) === locale;
  return isChosen ? locale : closestLanguage(locale);
};

/** Shows loaded texts, in views and system controls. */
const showLanguage = (info: LanguageInfo) => {
  setSystemLanguage(info.locale);
  dispatch(LANGUAGE_LOADED, info);
};

/** Milliseconds to wait for the language at start before English is used instead. */
const startTimeout = 5000;
const loadInitial = (locale: string) => withTimeout(createAppLangInfo(locale), startTimeout);

/** Loads a language that was late at start, and replaces English unless the user has changed the language meanwhile. */
const loadLater = (locale: string) =>
  defer(() => createAppLangInfo(locale))
    .pipe(retry({ count: 5, delay: 2000 }))
    .subscribe({
      next: (info) => {
        const isStillRequested = Constants.locale === locale;
        const isShown = localeData.read().locale === locale;
        if (isStillRequested && !isShown) showLanguage(info);
      },
      error: () => settleLocale(localeData.read().locale),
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

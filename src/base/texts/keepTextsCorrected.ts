import { AppState } from 'react-native';
import { dispatch } from '@/base/store/store';
import { Constants } from '@/platform/build/constants';
import { isOwnDevice } from '@/platform/device/isOwnDevice';
import { idleCallback } from '@/platform/page/idleCallback';
import { createAppLangInfo } from './createAppLangInfo';
import { LANGUAGE_LOADED, localeData } from './localeData';
import { RemoteTranslations } from './RemoteTranslations';

/** Loads texts that were corrected on the server since the app's release. */
const refreshTexts = async () => {
  const { locale, message } = localeData.read();
  const isNewer = await RemoteTranslations.debouncedCheckRemoteTransUpdates(locale);
  if (!isNewer || localeData.read().locale !== locale) return;
  // Adds the corrections to the texts that are already loaded.
  dispatch(LANGUAGE_LOADED, await createAppLangInfo(locale, message));
};

/** The current texts stay if the corrections can't be loaded. */
const tryRefreshTexts = () => void refreshTexts().catch(() => undefined);

/** Loads corrected texts whenever the user returns to the app. Called once the first texts are loaded. */
export const keepTextsCorrected = () => {
  // The sister edition has no corrected texts.
  if (Constants.isDunra) return;
  // Phones store the corrections, and the app applies them when it starts. Browsers, which other people may use, too, don't store
  // them, so they are requested at each start. The request must not delay the first page.
  if (!isOwnDevice) idleCallback(tryRefreshTexts);
  AppState.addEventListener('change', (state) => {
    if (state === 'active') tryRefreshTexts();
  });
};

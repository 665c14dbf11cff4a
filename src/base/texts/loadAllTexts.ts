import { dispatch } from '../store/store';
import { createAppLangInfo } from './createAppLangInfo';
import { LANGUAGE_LOADED, localeData } from './localeData';

const load = async () => {
  const { locale, isFirst } = localeData.read();
  if (!isFirst) return;
  const info = await createAppLangInfo(locale);
  // The user may have chosen another language by now, which came whole.
  if (localeData.read().isFirst) dispatch(LANGUAGE_LOADED, info);
};

let loading: Promise<void> | undefined;

/** The first page comes with its own texts only: whatever is opened from there on waits for all others. */
export const loadAllTexts = (): Promise<void> =>
  (loading ??= load().finally(() => {
    loading = undefined;
  }));

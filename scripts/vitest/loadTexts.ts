import { dispatch } from '@/base/store/store';
import { createAppLangInfo } from '@/base/texts/createAppLangInfo';
import { loadAllTexts } from '@/base/texts/loadAllTextsForTests';
import { LANGUAGE_LOADED } from '@/base/texts/localeData';

/** The app speaks English, as it does once it has started. */
export const loadTexts = async () => {
  dispatch(LANGUAGE_LOADED, await createAppLangInfo('en'));
  await loadAllTexts();
};

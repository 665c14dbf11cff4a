/*
 * Prepares English texts and error messages for tests: importing the module registers where the
 * rejection texts come from, and `loadTexts` then loads them.
 */
import { loadRejectionTexts, registerRejections } from '@/base/error/rejectionTexts';
import { dispatch } from '@/base/store/store';
import { createAppLangInfo } from '@/base/texts/createAppLangInfo';
import { loadAllTexts } from '@/base/texts/loadAllTextsForTests';
import { LANGUAGE_LOADED } from '@/base/texts/localeData';

registerRejections(() => import('@/change/rejections/rejections'));

/** Loads all English texts and error messages. */
export const loadTexts = async () => {
  // Awaited first, so that the language is set before texts load.
  dispatch(LANGUAGE_LOADED, await createAppLangInfo('en'));
  await Promise.all([loadAllTexts(), loadRejectionTexts()]);
};

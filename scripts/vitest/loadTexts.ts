import { dispatch } from '@/base/store/store';
import { createAppLangInfo } from '@/base/texts/createAppLangInfo';
import { loadAllTexts } from '@/base/texts/loadAllTextsForTests';
import { LANGUAGE_LOADED } from '@/base/texts/localeData';
import { loadRejectionTexts, registerRejections } from '../../src/base/error/rejectionTexts';

registerRejections(() => import('@/change/rejections/rejections'));

/** Loads all English texts and error messages. */
export const loadTexts = async () => {
  dispatch(LANGUAGE_LOADED, await createAppLangInfo('en'));
  await Promise.all([loadAllTexts(), loadRejectionTexts()]);
};

import { dispatch } from '@/base/store/store';
import { createAppLangInfo } from '@/base/texts/createAppLangInfo';
import { loadAllTexts } from '@/base/texts/loadAllTextsForTests';
import { LANGUAGE_LOADED } from '@/base/texts/localeData';
import { loadRefusalTexts, registerRefusals } from '../../src/base/error/refusalTexts';

registerRefusals(() => import('@/change/refusals/refusals'));

/** Loads all English texts and error messages. */
export const loadTexts = async () => {
  dispatch(LANGUAGE_LOADED, await createAppLangInfo('en'));
  await Promise.all([loadAllTexts(), loadRefusalTexts()]);
};

import { createAppLangInfo } from '@/app/base/texts/createAppLangInfo';
import { LANGUAGE_LOADED } from '@/app/base/texts/localeData';
import { dispatch } from '@/app/base/store/store';

/** The app speaks English, as it does once it has started. */
export const loadTexts = async () => dispatch(LANGUAGE_LOADED, await createAppLangInfo('en'));

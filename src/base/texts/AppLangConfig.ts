import { Constants } from '@/platform/build/constants';
import { languages } from '@/platform/build/languages';
import { device } from '@/platform/device/device';

export interface LanguageItem {
  /** The locale code. */
  key: string;
  /** The language's own name. */
  title: string;
}

const velkorLanguages: LanguageItem[] = Object.entries(languages).map(([key, { title }]) => ({ key, title }));
const dunraLanguages = velkorLanguages.filter(({ key }) => /^(en|zh)/.test(key));

/** The languages that users can choose. */
export const AppLangConfig = {
  getSupportLanguageItems: (): LanguageItem[] => {
    if (Constants.isDunra) return dunraLanguages;
    // Others get it from their phone only, and see what they have.
    const hasHindi =
      Constants.useBetaApi || [Constants.locale, device.locale].some((one) => /^hi\b/.test(one));
    return velkorLanguages.filter(({ key }) => key !== 'hi' || hasHindi);
  },
};

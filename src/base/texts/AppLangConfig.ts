import { Constants } from '@/platform/build/constants';
import { languages } from '@/platform/build/languages';
import { device } from '@/platform/device/device';

export interface LanguageItem {
  /** Locale code. */
  key: string;
  /** Name of the language in that language. */
  title: string;
}

const velkorLanguages: LanguageItem[] = Object.entries(languages).map(([key, { title }]) => ({ key, title }));
const dunraLanguages = velkorLanguages.filter(({ key }) => /^(en|zh)/.test(key));

/** Languages that users can select. */
export const AppLangConfig = {
  getSupportLanguageItems: (): LanguageItem[] => {
    if (Constants.isDunra) return dunraLanguages;
    // Hindi is offered on phones that are set to it, and in beta builds.
    const hasHindi =
      Constants.useBetaApi || [Constants.locale, device.locale].some((one) => /^hi\b/.test(one));
    return velkorLanguages.filter(({ key }) => key !== 'hi' || hasHindi);
  },
};

import { Constants } from '@/platform/build/constants';
import { device } from '@/platform/device/device';

export interface LanguageItem {
  /** The locale code. */
  key: string;
  /** The language's own name. */
  title: string;
}

const dunraLanguages: LanguageItem[] = [
  { key: 'en', title: 'English' },
  { key: 'zh-CN', title: '简体中文' },
  { key: 'zh-TW', title: '繁體中文' },
];

const velkorLanguages: LanguageItem[] = [
  ...dunraLanguages,
  { key: 'ja', title: '日本語' },
  { key: 'de', title: 'Deutsch' },
  { key: 'es', title: 'Español' },
  { key: 'id', title: 'Bahasa Indonesia' },
  { key: 'it', title: 'Italiano' },
  { key: 'ms', title: 'Bahasa Malaysia' },
  { key: 'pt', title: 'Português' },
  { key: 'fr', title: 'Français' },
  { key: 'vi', title: 'Tiếng Việt' },
  { key: 'ar', title: 'العربية' },
  { key: 'fi', title: 'Suomi' },
  { key: 'ro', title: 'Română' },
  { key: 'ru', title: 'Pусский' },
];

/** The languages that users can choose. */
export const AppLangConfig = {
  getSupportLanguageItems: (): LanguageItem[] => {
    if (Constants.isDunra) return dunraLanguages;
    // Others get it from their phone only, and see what they have.
    const hasHindi =
      Constants.useBetaApi || [Constants.locale, device.locale].some((one) => /^hi\b/.test(one));
    return hasHindi ? [...velkorLanguages, { key: 'hi', title: 'Hindi' }] : velkorLanguages;
  },
};

interface Language {
  /** In the language itself, except for Hindi. */
  title: string;
  /** Default date format. */
  day: 'YYYY/MM/DD' | 'DD/MM/YYYY' | 'DD.MM.YYYY';
  /** Default currency. */
  currency: string;
}

/** Languages of the app, in display order. */
export const languages: Readonly<Record<string, Language>> = {
  en: { title: 'English', day: 'YYYY/MM/DD', currency: 'USD' },
  'zh-CN': { title: '简体中文', day: 'YYYY/MM/DD', currency: 'CNY' },
  'zh-TW': { title: '繁體中文', day: 'YYYY/MM/DD', currency: 'TWD' },
  ja: { title: '日本語', day: 'YYYY/MM/DD', currency: 'JPY' },
  de: { title: 'Deutsch', day: 'DD.MM.YYYY', currency: 'EUR' },
  es: { title: 'Español', day: 'DD/MM/YYYY', currency: 'EUR' },
  id: { title: 'Bahasa Indonesia', day: 'DD/MM/YYYY', currency: 'IDR' },
  it: { title: 'Italiano', day: 'DD/MM/YYYY', currency: 'EUR' },
  ms: { title: 'Bahasa Malaysia', day: 'DD/MM/YYYY', currency: 'MYR' },
  pt: { title: 'Português', day: 'DD/MM/YYYY', currency: 'BRL' },
  fr: { title: 'Français', day: 'DD/MM/YYYY', currency: 'EUR' },
  vi: { title: 'Tiếng Việt', day: 'DD/MM/YYYY', currency: 'VND' },
  ar: { title: 'العربية', day: 'DD/MM/YYYY', currency: 'USD' },
  fi: { title: 'Suomi', day: 'DD.MM.YYYY', currency: 'EUR' },
  ro: { title: 'Română', day: 'DD.MM.YYYY', currency: 'RON' },
  ru: { title: 'Русский', day: 'DD.MM.YYYY', currency: 'RUB' },
  // Only offered on phones that are set to Hindi, and in beta builds: see `AppLangConfig`.
  hi: { title: 'Hindi', day: 'DD/MM/YYYY', currency: 'INR' },
};

const languageOf = (locale: string) => locale.split(/[-_]/, 1)[0];

/**
 * Whether users can add this language from a file: see `downLangSource`. False if the app has one of its variants, as "en-GB" would
 * appear as plain "English".
 */
export const isAddableLanguage = (locale: string): boolean =>
  !Object.keys(languages).some((key) => languageOf(key) === languageOf(locale));

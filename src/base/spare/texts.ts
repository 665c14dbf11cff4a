// Spare: no page uses these functions at present, but they belong to the interface of this area, so they are kept. Pages use
// `useStr`, `useNum` and `useLocale` instead.

import { useNum } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import { formatNumber } from '@/network/number/formatNumber';
import type { Numeric } from '@/network/number/SafeDecimal';

/** Functions for texts and numbers in the current language. */
export const useTranslators = () => ({ $st: useStr(), $num: useNum(), locale: useLocale() });

export const useTranslatorsWithoutNum = () => ({ $st: useStr() });

/** Formats a number with a maximum of decimals. */
export const useStn = () => {
  const locale = useLocale();
  return (value: Numeric | null | undefined, decimals?: number) =>
    formatNumber(value, locale, { precision: decimals ?? 'default' });
};

/** Keys of data that is stored by language. Others use "en". */
export const LangeLocalsMap: Record<string, string> = {
  en: 'en',
  'zh-TW': 'zhTW',
  'zh-CN': 'zhCN',
  ko: 'ko',
  ja: 'ja',
  de: 'de',
  es: 'es',
  id: 'id',
  it: 'it',
  th: 'th',
  fr: 'fr',
  ar: 'ar',
  tr: 'tr',
  se: 'se',
  ro: 'ro',
  ms: 'ms',
  ru: 'ru',
  hi: 'hi',
};

import { useLocale } from '@/base/texts/translate';

/** The letters of a pattern, and how the language writes what they stand for. */
const parts: Record<string, Intl.DateTimeFormatOptions> = {
  YYYY: { year: 'numeric' },
  MMMM: { month: 'long' },
  MMM: { month: 'short' },
  MM: { month: '2-digit' },
};

/** Writes months by a pattern: "Dec/2026". */
export const useMonthText = (formate = 'MMM/YYYY') => {
  const locale = useLocale();
  return (date: Date): string =>
    formate.replace(/YYYY|M{2,4}/g, (letters) =>
      new Intl.DateTimeFormat(locale, parts[letters]).format(date),
    );
};

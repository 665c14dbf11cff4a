import { useLocale } from '@/base/texts/translate';

/** Formats a month in the user's language: "December 2026", "2026年12月". */
export const useMonthText = () => {
  const { format } = new Intl.DateTimeFormat(useLocale(), { year: 'numeric', month: 'long' });
  return (date: Date): string => format(date);
};

import { useLocale } from '@/base/texts/translate';

/** Names a month as its language does: "December 2026", "2026年12月". */
export const useMonthText = () => {
  const { format } = new Intl.DateTimeFormat(useLocale(), { year: 'numeric', month: 'long' });
  return (date: Date): string => format(date);
};

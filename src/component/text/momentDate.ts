import { DateUtils } from '@/network/date/DateUtils';

/** "2026/12/31 23:59" in the phone's time zone, as the user writes times. */
export const momentDateFormatYearMinutes = (time?: number | string | Date | null): string =>
  time ? DateUtils.dateFormatter(new Date(time).getTime(), 'YEAR_MINUTE') : '--';

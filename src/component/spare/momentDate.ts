import dayjs from 'dayjs';

// Spare: a fixed form for dates. Pages write them as the user has chosen.

/** "2026/12/31 23:59" in the phone's time zone. */
export const momentDateFormatYearMinutes = (time?: number | string | Date | null): string =>
  time ? dayjs(time).locale('en').format('YYYY/MM/DD HH:mm') : '--';

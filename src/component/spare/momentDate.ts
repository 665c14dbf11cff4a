// Spare: a fixed date format. Pages use the format that the user has selected.

import dayjs from 'dayjs';

/** "2026/12/31 23:59" in the device's time zone. */
export const momentDateFormatYearMinutes = (time?: number | string | Date | null): string =>
  time ? dayjs(time).locale('en').format('YYYY/MM/DD HH:mm') : '--';

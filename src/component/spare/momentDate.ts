import dayjs from 'dayjs';

// Spare: a fixed date format. Pages use the format that the user has selected.

/** "2026/12/31 23:59" in the device's time zone. */
export const momentDateFormatYearMinutes = (time?: number | string | Date | null): string =>
  time ? dayjs(time).locale('en').format('YYYY/MM/DD HH:mm') : '--';

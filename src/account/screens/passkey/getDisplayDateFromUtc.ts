import { DATE_FORMAT, type DateFormat } from '@/network/date/formats';

/** A time of the passkey service, which is UTC without saying so, in the user's own time and format. */
export const getDisplayDateFromUtc = (
  text: string,
  format: (time: number, format: DateFormat) => string,
): string => format(Date.parse(`${text.replace(' ', 'T')}Z`), DATE_FORMAT.YEAR_SECOND);

import { DateUtils } from '@/network/date/DateUtils';

/** How long something takes, in milliseconds: "03:12:44". */
export const countdownText = (ms: number): string => DateUtils.FormatSeconds(ms);

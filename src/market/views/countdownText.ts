import { DateUtils } from '@/network/date/DateUtils';

/** How long something takes, in milliseconds: "03:12:44". In a view, a name with a capital would pass for a component. */
export const countdownText = (ms: number): string => DateUtils.FormatSeconds(ms);

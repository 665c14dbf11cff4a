import { DateUtils } from './DateUtils';

// In views, a name with a capital would pass for a component.

/** What is left of a time, in milliseconds: "03:12:44". */
export const countdownText = (ms: number): string => DateUtils.FormatSeconds(ms);

/** The same without hours where there are none: "12:44". */
export const shortCountdown = (ms: number): string => countdownText(ms).replace(/^00:/, '');

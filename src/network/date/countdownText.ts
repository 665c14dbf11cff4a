import { DateUtils } from './DateUtils';

// These functions start with a lower-case letter, as the lint rules would take `DateUtils.FormatSeconds` for a component.

/** Remaining time, such as "03:12:44". `ms`: milliseconds. */
export const countdownText = (ms: number): string => DateUtils.FormatSeconds(ms);

/** Same as `countdownText`, but without "00:" for the hours, such as "12:44". */
export const shortCountdown = (ms: number): string => countdownText(ms).replace(/^00:/, '');

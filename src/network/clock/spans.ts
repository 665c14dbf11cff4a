// Durations in milliseconds
export const second = 1000;
export const minute = 60 * second;
export const hour = 60 * minute;
export const day = 24 * hour;
export const week = 7 * day;
export const year = 365 * day;

/** Durations in seconds, for servers that use them. */
export const inSeconds = { minute: minute / second, hour: hour / second, day: day / second };

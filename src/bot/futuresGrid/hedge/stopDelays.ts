/** Limits in seconds for the delay between reaching a stop and closing. */
export const hedgeStopDelays = { least: 5, most: 30 };

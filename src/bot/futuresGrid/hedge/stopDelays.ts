/** Limits in seconds for the delay between reaching a stop and closing. */
export const hedgeStopDelays = { min: 5, max: 30 };

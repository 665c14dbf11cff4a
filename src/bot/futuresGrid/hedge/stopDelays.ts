/** In seconds: how long a hedge can wait at a stop before it ends. */
export const hedgeStopDelays = { least: 5, most: 30 };

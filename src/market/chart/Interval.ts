/** Intervals of charts: the length of a candle, or the time span of a line chart, or both. The values are stored on devices. */
export enum Interval {
  /** Line of the latest trades. */
  latestTrade = 'latestTrade',
  /** Line through the closing prices of each minute. */
  time = 'time',
  second = '1s',
  minute = '1m',
  minute_3 = '3m',
  minute_5 = '5m',
  minute_15 = '15m',
  minute_30 = '30m',
  hour = '1h',
  hour_2 = '2h',
  hour_4 = '4h',
  hour_6 = '6h',
  hour_8 = '8h',
  hour_12 = '12h',
  day = '1d',
  day_7 = '7d',
  month = '1M',
  /** Only a time span, like `all`. */
  year = '1y',
  all = 'all',
}

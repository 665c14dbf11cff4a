/**
 * The two drawing styles of a chart, as string values.
 */
export enum ChartStyleEnum {
  candle = 'candle',
  line = 'line',
}

import type { Candle, KlineData } from '@/market/chart/candles/Candle';
import type { ChartPriceLine } from '@/market/chart/chartPriceLines';
import type { KlineColors } from '@/market/views/chart/klineColors';
import type { ChartIndicator } from '@/market/views/chart/planIndicators';
import type { DateStyle } from '@/network/date/dateStyle';
import type { DrawnTrades } from './tradeMarks';

/** Settings of a chart. On phones, they are sent to a web view: use only JSON values. */
export interface KlineSetup {
  /** Decimals of prices. Undefined if unknown. */
  precision?: number;
  /** Server code of the interval, such as "15m". */
  interval: string;
  /** Shows a line instead of candles. */
  isLine: boolean;
  /** Number of candles that are initially visible. Undefined for candles of the default width. */
  span?: number;
  locale: string;
  /** Date formats. The web view can't read these settings itself, nor the difference of the clocks. */
  dateStyle: DateStyle;
  /** Milliseconds by which the device's clock is ahead of the servers'. */
  clockLead: number;
  colors: KlineColors;
  indicators: ChartIndicator[];
  /** Shows the time until the newest candle closes. */
  showCountDown: boolean;
  /** Allows scaling the price axis by dragging. */
  enableYAxisScale: boolean;
}

/** Messages from the app to the chart. */
export type ChartMessage =
  /** Adds a loaded page of candles to the displayed ones. */
  | { type: 'update'; data: KlineData }
  /** Adds or replaces the newest candle. */
  | { type: 'push'; candle: Candle }
  | { type: 'clearData' }
  /** Replaces the horizontal price lines, such as those of orders. */
  | { type: 'updateHandleLine'; data: ChartPriceLine[] }
  /** Replaces the marks of the user's own trades. */
  | { type: 'updateTrades'; data: DrawnTrades };

/** The selected candle, and whether it is in the left half of the chart: its values are then shown at the right. */
export interface SelectedCandle {
  candle: Candle;
  isAtLeft: boolean;
}

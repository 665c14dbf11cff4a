import type { Candle, KlineData } from '@/market/chart/candles/Candle';
import type { HandleLine } from '@/market/chart/handleLines';
import type { KlineColors } from '@/market/views/chart/klineColors';
import type { ChartIndicator } from '@/market/views/chart/planIndicators';
import type { DateStyle } from '@/network/date/dateStyle';
import type { DrawnTrades } from './tradeMarks';

/** How the chart looks and what it draws. On phones it crosses into a web view: only plain data. */
export interface KlineSetup {
  /** Decimals of the prices; nothing where nobody told them. */
  precision?: number;
  /** The code of the candles' length. */
  interval: string;
  /** A plain line in place of candles. */
  isLine: boolean;
  /** So many candles are in view at first: a line shows its whole span. */
  span?: number;
  locale: string;
  /** How times are told. A web view learns this from nobody else, nor the clock's lead. */
  dateStyle: DateStyle;
  /** Milliseconds by which the phone's clock is ahead of the servers'. */
  clockLead: number;
  colors: KlineColors;
  indicators: ChartIndicator[];
  /** The time until the newest candle closes stands at its price. */
  showCountDown: boolean;
  /** The price axis can be dragged. */
  enableYAxisScale: boolean;
}

/** What the app tells the chart. */
export type ChartMessage =
  | { type: 'update'; data: KlineData }
  | { type: 'push'; candle: Candle }
  | { type: 'clearData' }
  | { type: 'updateHandleLine'; data: HandleLine[] }
  | { type: 'updateTrades'; data: DrawnTrades };

/** A candle under the finger, and the half of the chart where it is. */
export interface SelectedCandle {
  candle: Candle;
  isAtLeft: boolean;
}

import { usePageActive } from '@/base/activity/usePageActive';
import { useSlice } from '@/base/store/useSlice';
import { useStr } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { QuotationService } from '@/market/chart/candles/QuotationService';
import { ChartStyleEnum } from '@/market/chart/ChartStyleEnum';
import { Interval } from '@/market/chart/Interval';
import { intervalToDisplayName } from '@/market/chart/intervalToDisplayName';
import { getTimeSpan, toKlineInterval } from '@/market/chart/klineInterval';
import type { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { useChartMarkPrice } from '@/market/quotation/useChartMarkPrice';
import {
  chartView,
  lineSettingsOf,
  lineStart,
  type TimelineRange,
} from '@/market/screens/coin/chart/chartView';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { RateTimeZone } from './RateTimeZone';

interface Props {
  symbolInfo: ExchangeSymbol;
  /** Futures mode of the pair, by default that of `symbolInfo`. Prices of coin-margined pairs are displayed inverted. */
  mode?: GridFuturesMode;
}

/** Price change of a pair in the last 24 hours, or since midnight if the user has selected a time zone. */
export const Rate24H = ({ symbolInfo, mode }: Props) => (
  <RateTimeZone changePercent={useDisplayedTicker(symbolInfo, mode)?.changePercent} />
);

/** Time range that contains the first candle of a line chart, in milliseconds. `span` is the length of a candle. */
const firstCandleRange = (startOfLine: number, listedAt: number, span: number) => {
  // A pair that was listed later has no earlier candles. Its first one can start up to one `span` before the listing.
  const start = Math.max(startOfLine, listedAt - span);
  // The line covers the whole history, and the listing time is unknown: the first candle can be at any time.
  if (!start) return { start, end: now() };
  // Only the first candle is used, so two are enough.
  return { start, end: start + 2 * span };
};

/** Displayed price at the start of a line chart. For pairs that were listed later, the first price. */
const useOldestPrice = (symbol: ExchangeSymbol, range: TimelineRange): number | undefined => {
  // Undefined for the latest trades, which have no fixed time span.
  const line = lineSettingsOf(range);
  const { base, quote, online_at: listedAt = 0 } = symbol;
  const { data } = useQuery({
    key: ['market', 'lineStart', symbol.symbol, range],
    queryFn: () => {
      const interval = toKlineInterval(line?.interval ?? Interval.day);
      // 0 if the line covers the whole history.
      const startOfLine = line ? lineStart(line, now()) : 0;
      const { start, end } = firstCandleRange(startOfLine, listedAt, getTimeSpan(interval));
      return QuotationService.getKlineData(
        { exchange: getDefaultExchange(), base, quote, interval, start, end },
        // Includes the current candle.
        true,
      );
    },
    enabled: usePageActive() && line !== undefined,
    refetchInterval: minute,
  });
  const oldest = data?.data[0]?.close;
  // Coin-margined pairs are displayed inverted.
  return oldest && SymbolUtils.isFuturesCMSymbol(symbol) ? 1 / oldest : oldest;
};

/** Price change of a pair over the time span of its line chart. */
export const LineRate = ({ symbolInfo, mode, range }: Props & { range: TimelineRange }) => {
  const ticker = useDisplayedTicker(symbolInfo, mode);
  const { isSelected: isMark, markPrice } = useChartMarkPrice(symbolInfo);
  const latest = isMark ? markPrice : ticker?.latest;
  // Always a traded price, as in the line itself, even if `latest` is the mark price.
  const oldest = useOldestPrice(symbolInfo, range);
  const change = latest && oldest ? new SafeDecimal(latest).div(oldest).minus(1).toNumber() : undefined;
  return <RateTimeZone changePercent={change} label={intervalToDisplayName(range, useStr())} />;
};

/** Price change over the time span of the chart, or over one day if it shows candles or the latest trades. */
export const TickerRate = (props: Props) => {
  const { chartStyle, timelineRange } = useSlice(chartView);
  const isDay = chartStyle === ChartStyleEnum.candle || timelineRange === Interval.latestTrade;
  return isDay ? <Rate24H {...props} /> : <LineRate {...props} range={timelineRange} />;
};

import { replaceEqualDeep } from '@tanstack/react-query';
import { useEffect, useMemo, useRef, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import type { CandleFeed } from '@/market/chart/candles/CandleFeed';
import type { OnRequestData } from '@/market/chart/candles/KlineDataLoader';
import { tradeFeed } from '@/market/chart/candles/tradeFeed';
import { useKlineDataLoader } from '@/market/chart/candles/useKlineDataLoader';
import { buildChartPriceLines, type ChartPriceLine, type PlacedOrder } from '@/market/chart/chartPriceLines';
import { Interval } from '@/market/chart/Interval';
import { toKlineInterval } from '@/market/chart/klineInterval';
import { priceText } from '@/market/chart/priceText';
import { EXCHANGE_VIZEDIR2 } from '@/market/quotation/exchanges';
import { maxDecimals } from '@/network/number/maxDecimals';
import type { TradeMark } from './canvas/tradeMarks';
import { klineColors } from './klineColors';
import { type DrawnChart, KlineFrame } from './KlineFrame';
import { useKlineSetup } from './useKlineSetup';

/** Orders, positions and other marks in a chart. */
export interface PriceMarks {
  placedOrders?: PlacedOrder[];
  /** Entry, liquidation and exit prices of positions. */
  positionLines?: ChartPriceLine[];
  /** Other labelled lines, such as the mark price. */
  otherLines?: { price: number; label: string; color: string }[];
  /** The user's average purchase price of the coin. */
  averagePrice?: number | string;
  trades?: TradeMark[];
}

/** Horizontal lines for the marks, with their labels and colors. */
const usePriceLines = (marks: PriceMarks, precision?: number): ChartPriceLine[] => {
  const { placedOrders, positionLines, otherLines, averagePrice } = marks;
  const translate = useStr();
  const theme = useTheme();
  return buildChartPriceLines({
    placedOrders,
    positionLines,
    otherLines,
    averagePrice,
    colors: klineColors(theme),
    formatPrice: (price) => priceText(price, precision),
    translate,
  });
};

interface Props extends PriceMarks {
  /** Id of the exchange. Defaults to the app's own one. */
  exchange?: string;
  base: string;
  quote: string;
  interval: Interval;
  /** Shows a line through this number of candles, all of which are initially visible. */
  span?: number;
  /** Decimals of the pair's prices. Undefined if unknown. */
  precision: number | undefined;
  /** Shows 1 ÷ price, for coin-margined pairs. */
  isInverted?: boolean;
  /** Loads more candles with the first request, for charts that need a long history at once. */
  needLargeValue?: boolean;
  /** Whether the chart is on screen. */
  isActive?: boolean;
  /** Called with the time range of each request for candles, to load the marks for it. */
  onRequestData?: OnRequestData;
  /** Source of the candles. Defaults to the exchange. */
  feed?: CandleFeed;
  /** Name of the coin, if `base` is only an id. */
  name?: string;
  /** Shows only candles and volume. */
  isPlain?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Live candle chart ("kline") of a pair with optional marks. Fills its container. */
export const VelkorKlineView = (props: Props) => {
  const { exchange = EXCHANGE_VIZEDIR2, base, quote, interval, span, precision, isActive = true } = props;
  const { isInverted = false, needLargeValue = false, onRequestData, feed, isPlain, style } = props;
  const st = useStr();
  /** Receives the lines and marks to draw. Undefined until the chart is ready. */
  const [chart, setChart] = useState<DrawnChart>();
  // The server has no candles of one second, so they are built from single trades.
  const hasSingleTrades = interval === Interval.latestTrade;
  const tradesFeed = useMemo(
    () => (hasSingleTrades ? tradeFeed({ market: exchange, base, quote }) : undefined),
    [hasSingleTrades, exchange, base, quote],
  );

  const { loading, loadError, isEmpty, loadMore, reload } = useKlineDataLoader({
    exchange,
    base,
    quote,
    interval: toKlineInterval(interval),
    isInverted,
    precision: precision ?? maxDecimals,
    needLargeValue,
    isActive,
    onRequestData,
    feed: feed ?? tradesFeed,
    view: chart,
  });

  const lines = usePriceLines(props, precision);
  /** The lines that `chart` draws now. */
  const sentLines = useRef<{ chart?: DrawnChart; lines: ChartPriceLine[] }>({ lines: [] });
  useEffect(() => {
    const last = sentLines.current;
    // The list is a new object after each render: send it only if its content has changed.
    const next = replaceEqualDeep(last.lines, lines);
    if (last.chart === chart && last.lines === next) return;
    sentLines.current = { chart, lines: next };
    chart?.updateHandleLine({ data: next });
  }, [chart, lines]);
  const { trades } = props;
  const { increase: buy, decrease: sell } = useTheme();
  useEffect(
    () => chart?.updateTrades({ trades: trades ?? [], colors: { buy, sell } }),
    [chart, trades, buy, sell],
  );

  // The base of a perpetual ends in ".PERP".
  const [baseCoin = ''] = base.split('.');
  const coin = props.name ?? baseCoin;
  // "USDT.PERP/BTC" is displayed as BTC/USDT.
  const coins = isInverted ? { base: quote, quote: coin } : { base: coin, quote };
  const failure = loadError === undefined ? undefined : 'failed';
  return (
    <KlineFrame
      label={st('kline_label', coins)}
      setup={useKlineSetup(interval, precision, { span, isPlain })}
      isLoading={loading || !chart}
      problem={isEmpty ? 'empty' : failure}
      onRetry={reload}
      onReady={setChart}
      onLoadMore={loadMore}
      // For the details of the selected candle. `updateTrades` above draws the marks.
      trades={trades}
      style={style}
    />
  );
};

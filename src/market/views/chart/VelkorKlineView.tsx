import { replaceEqualDeep } from '@tanstack/react-query';
import { useEffect, useMemo, useRef, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import type { CandleFeed } from '@/market/chart/candles/CandleFeed';
import type { OnRequestData } from '@/market/chart/candles/KlineDataLoader';
import { tradeFeed } from '@/market/chart/candles/tradeFeed';
import { useKlineDataLoader } from '@/market/chart/candles/useKlineDataLoader';
import { buildHandleLines, type HandleLine, type PlacedOrder } from '@/market/chart/handleLines';
import { Interval } from '@/market/chart/Interval';
import { toKlineInterval } from '@/market/chart/klineInterval';
import { priceText } from '@/market/chart/priceText';
import { EXCHANGE_VIZEDIR2 } from '@/market/quotation/exchanges';
import { maxDecimals } from '@/network/number/maxDecimals';
import type { TradeMark } from './canvas/tradeMarks';
import { klineColors } from './klineColors';
import { type DrawnChart, KlineFrame } from './KlineFrame';
import { useKlineSetup } from './useKlineSetup';

/** What a chart's owner wants to see at its prices. */
export interface PriceMarks {
  placedOrders?: PlacedOrder[];
  positionLimitLines?: HandleLine[];
  placedOrderLines?: { price: number; label: string; color: string }[];
  averagePrice?: number | string;
  trades?: TradeMark[];
}

/** The price lines of a chart. */
const useHandleLines = (marks: PriceMarks, precision?: number): HandleLine[] => {
  const { placedOrders, positionLimitLines, placedOrderLines, averagePrice } = marks;
  const translate = useStr();
  const theme = useTheme();
  return buildHandleLines({
    placedOrders,
    positionLimitLines,
    placedOrderLines,
    averagePrice,
    colors: klineColors(theme),
    formatPrice: (price) => priceText(price, precision),
    translate,
  });
};

interface Props extends PriceMarks {
  /** The market's id; the own spot market when left out. */
  exchange?: string;
  base: string;
  quote: string;
  interval: Interval;
  /** Draws a plain line through so many candles, all in view at first. */
  span?: number;
  /** Decimals of the pair's prices; nothing where nobody told them. */
  precision: number | undefined;
  /** Shows 1 ÷ the price, for coin-margined pairs. */
  isInverted?: boolean;
  /** The first load reaches further back. */
  needLargeValue?: boolean;
  /** Whether the chart is on screen. */
  isActive?: boolean;
  onRequestData?: OnRequestData;
  /** Brings the candles where they are not the exchange's own. */
  feed?: CandleFeed;
  /** How the coin is called, where its id doesn't tell. */
  name?: string;
  /** Draws the candles and their volume, and no more. */
  isPlain?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** The live candle chart of a pair, with what its owner marks on it. It fills its place. */
export const VelkorKlineView = (props: Props) => {
  const { exchange = EXCHANGE_VIZEDIR2, base, quote, interval, span, precision, isActive = true } = props;
  const { isInverted = false, needLargeValue = false, onRequestData, feed, isPlain, style } = props;
  const st = useStr();
  const [view, setView] = useState<DrawnChart>();
  const isOfTrades = interval === Interval.latestTrade;
  const singleTrades = useMemo(
    () => (isOfTrades ? tradeFeed({ market: exchange, base, quote }) : undefined),
    [isOfTrades, exchange, base, quote],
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
    feed: feed ?? singleTrades,
    view,
  });

  const lines = useHandleLines(props, precision);
  const drawn = useRef<{ on?: DrawnChart; lines: HandleLine[] }>({ lines: [] });
  useEffect(() => {
    const last = drawn.current;
    // The list is always a new one, mostly of the same lines.
    const next = replaceEqualDeep(last.lines, lines);
    if (last.on === view && last.lines === next) return;
    drawn.current = { on: view, lines: next };
    view?.updateHandleLine({ data: next });
  }, [view, lines]);
  const { trades } = props;
  const { increase: buy, decrease: sell } = useTheme();
  useEffect(
    () => view?.updateTrades({ trades: trades ?? [], colors: { buy, sell } }),
    [view, trades, buy, sell],
  );

  const [id = ''] = base.split('.');
  const coin = props.name ?? id;
  const coins = isInverted ? { base: quote, quote: coin } : { base: coin, quote };
  const failure = loadError === undefined ? undefined : 'failed';
  return (
    <KlineFrame
      label={st('kline_label', coins)}
      setup={useKlineSetup(interval, precision, { span, isPlain })}
      isLoading={loading || !view}
      problem={isEmpty ? 'empty' : failure}
      onRetry={reload}
      onReady={setView}
      onLoadMore={loadMore}
      trades={trades}
      style={style}
    />
  );
};

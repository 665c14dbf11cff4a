import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import type { Candle } from '@/market/chart/candles/Candle';
import { Indicator } from '@/market/chart/indicators/Indicator';
import { toCustomKlineIndicatorType } from '@/market/chart/indicators/indicatorNames';
import type { Interval } from '@/market/chart/Interval';
import { getTimeSpan } from '@/market/chart/klineInterval';
import { type DrawnChart, KlineFrame } from '@/market/views/chart/KlineFrame';
import { useKlineSetup } from '@/market/views/chart/useKlineSetup';
import { now } from '@/network/clock/now';
import { continueCandle } from './combineCandles';
import { useCombinedCandles } from './useCombinedCandles';

/** Nobody trades the two coins against each other: there is no volume. */
const volumeIndicators = new Set(
  [Indicator.vol, Indicator.obv, Indicator.vr, Indicator.emv].map(toCustomKlineIndicatorType),
);

interface Props {
  base: string;
  quote: string;
  interval: Interval;
  precision: number;
  /** The price by which the newest candle goes on, not rounded: few decimals would hide most of its moves. */
  latest?: number;
  height: number;
}

/** The candles of one coin counted in another. */
export const TradingViewComponent = ({ base, quote, interval, precision, latest, height }: Props) => {
  const st = useStr();
  const newest = useRef<Candle>(undefined);
  const [view, setView] = useState<DrawnChart>();
  const { indicators, ...looks } = useKlineSetup(interval, precision);
  const setup = { ...looks, indicators: indicators.filter(({ type }) => !volumeIndicators.has(type)) };
  const { candles, loadedAt, hasFailed, retry, refresh } = useCombinedCandles({ base, quote, interval });

  const closeGap = useEffectEvent(refresh);
  useEffect(() => {
    newest.current = candles?.data.at(-1);
    view?.clearData();
    if (candles) view?.update(candles);
  }, [view, candles]);
  useEffect(() => {
    if (!candles || !newest.current || !latest) return;
    const [time, span] = [now(), getTimeSpan(candles.interval)];
    // A whole candle has passed unseen. What was missing already when the candles were loaded was never traded.
    const missedAt = newest.current.time + 2 * span;
    if (time >= missedAt && loadedAt < missedAt) closeGap();
    newest.current = continueCandle(newest.current, latest, time, span);
    view?.push(newest.current);
  }, [view, candles, loadedAt, latest]);

  const failure = hasFailed ? 'failed' : undefined;
  return (
    <View style={{ height }}>
      <KlineFrame
        label={st('kline_label', { base, quote })}
        setup={setup}
        isLoading={!hasFailed && !(view && candles)}
        problem={candles?.data.length === 0 ? 'empty' : failure}
        onRetry={retry}
        onReady={setView}
      />
    </View>
  );
};

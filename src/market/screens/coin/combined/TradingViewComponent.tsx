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
import { updateLastCandle } from './combineCandles';
import { useCombinedCandles } from './useCombinedCandles';

/** Not available, as calculated prices have no volume. */
const volumeIndicators = new Set(
  [Indicator.vol, Indicator.obv, Indicator.vr, Indicator.emv].map(toCustomKlineIndicatorType),
);

interface Props {
  base: string;
  quote: string;
  interval: Interval;
  precision: number;
  /** Current price, not rounded: with few decimals, most changes would be lost. */
  latest?: number;
  height: number;
}

/** Chart of the price of one coin in another. */
export const TradingViewComponent = ({ base, quote, interval, precision, latest, height }: Props) => {
  const st = useStr();
  const newestCandle = useRef<Candle>(undefined);
  const [view, setView] = useState<DrawnChart>();
  const { indicators, ...setupWithoutIndicators } = useKlineSetup(interval, precision);
  const setup = {
    ...setupWithoutIndicators,
    indicators: indicators.filter(({ type }) => !volumeIndicators.has(type)),
  };
  const { candles, loadedAt, hasFailed, retry, refresh } = useCombinedCandles({ base, quote, interval });

  const loadMissing = useEffectEvent(refresh);
  useEffect(() => {
    newestCandle.current = candles?.data.at(-1);
    view?.clearData();
    if (candles) view?.update(candles);
  }, [view, candles]);
  useEffect(() => {
    if (!candles || !newestCandle.current || !latest) return;
    const [time, span] = [now(), getTimeSpan(candles.interval)];
    // From `gapStart` on, a whole candle is missing. If the candles were loaded after that, it had no trades: don't load again.
    const gapStart = newestCandle.current.time + 2 * span;
    if (time >= gapStart && loadedAt < gapStart) loadMissing();
    newestCandle.current = updateLastCandle(newestCandle.current, latest, time, span);
    view?.push(newestCandle.current);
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

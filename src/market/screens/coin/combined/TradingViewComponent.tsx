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

/** These indicators aren't available, as the calculated prices have no trading volume. */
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

/**
 * Chart of the price of one coin in another, also if they aren't traded as a pair: it is calculated from the prices of both coins
 * in USDT.
 */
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
    // After a pause, for example in the background, whole candles are missing between the newest one and the current time.
    const nextCandleEnd = newestCandle.current.time + 2 * span;
    const isCandleMissing = time >= nextCandleEnd;
    // Candles that were loaded after the end of the missing one don't contain it either: there were no trades.
    const canLoadMissing = loadedAt < nextCandleEnd;
    if (isCandleMissing && canLoadMissing) loadMissing();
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

import { lazy, Suspense, useEffect, useRef, useState } from 'react';
import { Platform, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Candle } from '@/market/chart/Candle';
import { Indicator } from '@/market/chart/Indicator';
import { toCustomKlineIndicatorType } from '@/market/chart/indicatorNames';
import type { Interval } from '@/market/chart/Interval';
import { getTimeSpan } from '@/market/chart/klineInterval';
import { now } from '@/network/clock/now';
import { KlineLoading } from '../../chart/brand/KlineLoading';
import type { KlineCanvasHandle } from '../../chart/canvas/KlineCanvas';
import type { ChartMessage, SelectedCandle } from '../../chart/canvas/chartMessages';
import { KlineItemMaskView } from '../../chart/KlineItemMaskView';
import { KlineProblem } from '../../chart/KlineProblem';
import { useKlineSetup } from '../../chart/useKlineSetup';
import { continueCandle } from './combineCandles';
import { useCombinedCandles } from './useCombinedCandles';

const KlineCanvas = lazy(() => import('../../chart/canvas/KlineCanvas'));

/** Nobody trades the two coins against each other: there is no volume. */
const volumeIndicators = new Set(
  [Indicator.vol, Indicator.obv, Indicator.vr, Indicator.emv].map(toCustomKlineIndicatorType),
);

interface Props {
  base: string;
  quote: string;
  interval: Interval;
  precision: number;
  /** The price by which the newest candle goes on. */
  latest?: number;
  height: number;
}

/** The candles of one coin counted in another. */
export const TradingViewComponent = ({ base, quote, interval, precision, latest, height }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const canvas = useRef<KlineCanvasHandle>(null);
  const newest = useRef<Candle>(undefined);
  const [isReady, setReady] = useState(false);
  const [selected, setSelected] = useState<SelectedCandle>();
  const { indicators, ...looks } = useKlineSetup(interval, precision);
  const setup = { ...looks, indicators: indicators.filter(({ type }) => !volumeIndicators.has(type)) };
  const { candles, hasFailed, retry } = useCombinedCandles({ base, quote, interval });
  const isEmpty = candles?.data.length === 0;

  useEffect(() => {
    const send = (message: ChartMessage) => canvas.current?.send(JSON.stringify(message));
    if (!isReady) return;
    newest.current = candles?.data.at(-1);
    send({ type: 'clearData' });
    if (candles) send({ type: 'update', data: candles });
  }, [isReady, candles]);
  useEffect(() => {
    if (!isReady || !candles || !newest.current || !latest) return;
    newest.current = continueCandle(newest.current, latest, now(), getTimeSpan(candles.interval));
    canvas.current?.send(JSON.stringify({ type: 'push', candle: newest.current } satisfies ChartMessage));
  }, [isReady, candles, latest]);

  return (
    <View style={[style.frame, { height }]}>
      <View
        role="img"
        aria-label={st('kline_label', { base, quote })}
        style={[style.fill, !candles?.data.length && style.hidden]}
      >
        <Suspense>
          <KlineCanvas
            ref={canvas}
            setup={setup}
            isInWebView={Platform.OS !== 'web'}
            onReady={async () => setReady(true)}
            onLoadMore={async () => {}}
            onSelect={async (next) => setSelected(next)}
            dom={{ scrollEnabled: false, style: { flex: 1, backgroundColor: 'transparent' } }}
          />
        </Suspense>
      </View>
      {selected && (
        <KlineItemMaskView candle={selected.candle} precision={precision} isAtRight={selected.isAtLeft} />
      )}
      {!candles && !hasFailed && <KlineLoading autoPlay />}
      {(hasFailed || isEmpty) && <KlineProblem isEmpty={isEmpty} onRetry={retry} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  frame: { overflow: 'hidden', backgroundColor: t.c_FFFFFF_121317 },
  fill: { flex: 1 },
  hidden: { opacity: 0 },
}));

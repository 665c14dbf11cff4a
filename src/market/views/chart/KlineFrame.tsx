import { lazy, Suspense, useRef, useState } from 'react';
import { PixelRatio, Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppHapticType, hapticTrigger } from '@/component/toast/hapticTrigger';
import type { KlineView } from '@/market/chart/candles/DisplayedCandles';
import type { ChartPriceLine } from '@/market/chart/chartPriceLines';
import { useIndicatorData } from '@/market/chart/indicators/indicatorSetting';
import { WatermarkView } from './brand/BrandMark';
import { candleEndOf } from './canvas/candleTime';
import type { ChartMessage, KlineSetup, SelectedCandle } from './canvas/chartMessages';
import type { KlineCanvasHandle } from './canvas/KlineCanvas';
import type { DrawnTrades, TradeMark } from './canvas/tradeMarks';
import { KlineItemMaskView } from './KlineItemMaskView';
import { KlineLoadingOrRetry, KlineProblem } from './KlineProblem';
import { useAutomaticRetry } from './useAutomaticRetry';

/** Loaded on demand, as the chart library is large. */
const KlineCanvas = lazy(() => import('./canvas/KlineCanvas'));

/** Whether a time is within the candle that starts at `start`, both in milliseconds. */
const isWithin = (start: number, interval: string, time: number) =>
  time >= start && time < candleEndOf(start, interval);

/** Returns functions that send messages to the chart, which can be in a web view. */
const createChartProxy = (canvas: KlineCanvasHandle | null) => {
  const send = (message: ChartMessage) => canvas?.send(JSON.stringify(message));
  return {
    update: (data) => send({ type: 'update', data }),
    push: (candle) => send({ type: 'push', candle }),
    clearData: () => send({ type: 'clearData' }),
    updateTrades: (data: DrawnTrades) => send({ type: 'updateTrades', data }),
    updateHandleLine: ({ data }: { data: ChartPriceLine[] }) => send({ type: 'updateHandleLine', data }),
  } satisfies KlineView & Record<string, unknown>;
};

export type DrawnChart = ReturnType<typeof createChartProxy>;

interface Props {
  /** Describes the chart for screen readers. */
  label: string;
  setup: KlineSetup;
  /** Candles are loading. */
  isLoading: boolean;
  /** Reason why there are no candles. */
  problem?: 'failed' | 'empty';
  onRetry: () => void;
  /** Called when the chart is ready for messages, also after its web view was reloaded. */
  onReady: (chart: DrawnChart) => void;
  /** Called when the oldest candle becomes visible. */
  onLoadMore?: () => void;
  /** Trades listed in the details of a candle. To mark them in the chart, too, send them with `updateTrades`. */
  trades?: readonly TradeMark[];
  style?: StyleProp<ViewStyle>;
}

/** A chart with the details of the selected candle, loading animation and errors. */
export const KlineFrame = ({ label, setup, isLoading, problem, onRetry, ...props }: Props) => {
  const { onReady, onLoadMore, trades, style } = props;
  const { enableKlineVibration } = useIndicatorData();
  const canvas = useRef<KlineCanvasHandle>(null);
  const [selected, setSelected] = useState<SelectedCandle>();
  const select = (next: SelectedCandle | undefined) => {
    setSelected(next);
    if (next && enableKlineVibration) hapticTrigger(AppHapticType.selectPrice);
  };
  const chartKey = `${label} ${setup.interval}`;
  const { isRetrying, hideError } = useAutomaticRetry({
    chartKey,
    isLoading,
    hasFailed: problem === 'failed',
    onRetry,
  });
  // Part of a key, which restarts the timeout of the loading animation.
  const [retries, setRetries] = useState(0);
  const retry = () => {
    setRetries(retries + 1);
    hideError();
    onRetry();
  };
  const [axisWidth, setAxisWidth] = useState(0);
  const axis = { yAxisWidthPixels: PixelRatio.getPixelSizeForLayoutSize(axisWidth) };
  // During an automatic retry, the error of the last attempt stays visible.
  const visibleProblem = isRetrying ? 'failed' : problem;
  const hasCandles = !isLoading && !problem;
  return (
    <View style={[styles.chart, style]}>
      <WatermarkView styleTop="28%" visible={hasCandles} {...axis} />
      <View role="img" aria-label={label} style={[styles.fill, !hasCandles && styles.hidden]}>
        <Suspense>
          <KlineCanvas
            ref={canvas}
            setup={setup}
            isInWebView={Platform.OS !== 'web'}
            // The callbacks are async, as the chart can be in a web view.
            onReady={async () => onReady(createChartProxy(canvas.current))}
            onLoadMore={async () => onLoadMore?.()}
            onSelect={async (next) => select(next)}
            onAxisWidth={async (width) => setAxisWidth(width)}
            dom={{ scrollEnabled: false, nestedScrollEnabled: false, style: styles.canvas }}
          />
        </Suspense>
      </View>
      {selected && hasCandles && (
        <KlineItemMaskView
          candle={selected.candle}
          interval={setup.interval}
          precision={setup.precision}
          // On the other side than the candle.
          isAtRight={selected.isAtLeft}
          trades={trades?.filter(({ time }) => isWithin(selected.candle.time, setup.interval, time))}
        />
      )}
      {isLoading && !isRetrying && (
        <KlineLoadingOrRetry key={`${chartKey} ${retries}`} onRetry={retry} {...axis} />
      )}
      {visibleProblem && <KlineProblem problem={visibleProblem} onRetry={retry} />}
    </View>
  );
};

const styles = StyleSheet.create({
  chart: { flex: 1, overflow: 'hidden' },
  fill: { flex: 1 },
  hidden: { opacity: 0 },
  canvas: { flex: 1, backgroundColor: 'transparent' },
});

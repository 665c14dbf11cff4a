import { lazy, Suspense, useRef, useState } from 'react';
import {
  PixelRatio,
  Platform,
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  View,
  type ViewStyle,
} from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useInterval } from '@/component/hooks/timing';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { ErrorText } from '@/component/text/ErrorText';
import { AppHapticType, hapticTrigger } from '@/component/toast/hapticTrigger';
import type { KlineView } from '@/market/chart/candles/KlineDataLoader';
import type { ChartPriceLine } from '@/market/chart/chartPriceLines';
import { useIndicatorData } from '@/market/chart/indicators/indicatorSetting';
import { WatermarkView } from './brand/BrandMark';
import { KlineLoading } from './brand/KlineLoading';
import { candleEndOf } from './canvas/candleTime';
import type { ChartMessage, KlineSetup, SelectedCandle } from './canvas/chartMessages';
import type { KlineCanvasHandle } from './canvas/KlineCanvas';
import type { DrawnTrades, TradeMark } from './canvas/tradeMarks';
import { KlineItemMaskView } from './KlineItemMaskView';

const problemTexts = { empty: 'kline_empty', failed: 'kline_failed', late: 'market_list_late' } as const;

interface KlineProblemProps {
  problem: keyof typeof problemTexts;
  onRetry: () => void;
}

/** Replaces the candles if there are none, with a button for retrying. */
const KlineProblem = ({ problem, onRetry }: KlineProblemProps) => {
  const st = useStr();
  const style = useStyle(klineProblemStyles);
  return (
    <View style={style.container}>
      <ErrorText style={style.text}>{st(problemTexts[problem])}</ErrorText>
      <Pressable role="button" onPress={onRetry} style={style.button}>
        <Text style={style.action}>{st('common_try_again')}</Text>
      </Pressable>
    </View>
  );
};

const klineProblemStyles = createStyles((t) => ({
  container: { position: 'absolute', inset: 0, alignItems: 'center', justifyContent: 'center', gap: 4 },
  text: { fontSize: 14, color: t.secondary },
  button: { minHeight: 44, paddingHorizontal: 16, justifyContent: 'center' },
  action: { fontSize: 14, fontWeight: '600', color: t.accent },
}));

/** Loading animation. If it takes too long, shows a button for retrying, as requests time out only after a minute. */
const KlineLoadingOrRetry = ({ onRetry, ...axis }: { onRetry: () => void; yAxisWidthPixels: number }) =>
  useLoadTimeout().isLate ? (
    <KlineProblem problem="late" onRetry={onRetry} />
  ) : (
    <KlineLoading autoPlay {...axis} />
  );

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
  // Part of a key, which restarts the timeout of the loading animation.
  const [retries, setRetries] = useState(0);
  const retry = () => {
    setRetries(retries + 1);
    setRetryingChart(undefined);
    onRetry();
  };
  // Identifies the displayed pair and interval.
  const chart = `${label} ${setup.interval}`;
  // Failed requests are repeated automatically. The error stays visible meanwhile, to avoid flickering.
  const [retryingChart, setRetryingChart] = useState<string>();
  const hasFailed = problem === 'failed';
  const isRetrying = isLoading && retryingChart === chart;
  // The retry has succeeded, or another chart is displayed.
  if (retryingChart !== undefined && !isRetrying && !hasFailed) setRetryingChart(undefined);
  const retryAutomatically = () => {
    setRetryingChart(chart);
    onRetry();
  };
  const [axisWidth, setAxisWidth] = useState(0);
  const axis = { yAxisWidthPixels: PixelRatio.getPixelSizeForLayoutSize(axisWidth) };
  const isActive = usePageActive();
  useInterval(retryAutomatically, hasFailed && isActive ? 5000 : undefined);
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
        <KlineLoadingOrRetry key={`${chart} ${retries}`} onRetry={retry} {...axis} />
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

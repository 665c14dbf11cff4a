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
import type { HandleLine } from '@/market/chart/handleLines';
import { useIndicatorData } from '@/market/chart/indicators/indicatorSetting';
import { getTimeSpan } from '@/market/chart/klineInterval';
import { WatermarkView } from './brand/BrandMark';
import { KlineLoading } from './brand/KlineLoading';
import type { ChartMessage, KlineSetup, SelectedCandle } from './canvas/chartMessages';
import type { KlineCanvasHandle } from './canvas/KlineCanvas';
import type { DrawnTrades, TradeMark } from './canvas/tradeMarks';
import { KlineItemMaskView } from './KlineItemMaskView';

const problemTexts = { empty: 'kline_empty', failed: 'kline_failed', late: 'market_list_late' } as const;

interface KlineProblemProps {
  problem: keyof typeof problemTexts;
  onRetry: () => void;
}

/** Stands in the place of the candles when there are none. */
const KlineProblem = ({ problem, onRetry }: KlineProblemProps) => {
  const st = useStr();
  const style = useStyle(klineProblemStyles);
  return (
    <View style={style.place}>
      <ErrorText style={style.text}>{st(problemTexts[problem])}</ErrorText>
      <Pressable role="button" onPress={onRetry} style={style.button}>
        <Text style={style.action}>{st('common_try_again')}</Text>
      </Pressable>
    </View>
  );
};

const klineProblemStyles = createStyles((t) => ({
  place: { position: 'absolute', inset: 0, alignItems: 'center', justifyContent: 'center', gap: 4 },
  text: { fontSize: 14, color: t.secondary },
  button: { minHeight: 44, paddingHorizontal: 16, justifyContent: 'center' },
  action: { fontSize: 14, fontWeight: '600', color: t.accent },
}));

/** A request that hangs is given up after a minute: nobody has to wait for that. */
const KlineOnItsWay = ({ onRetry, ...axis }: { onRetry: () => void; yAxisWidthPixels: number }) =>
  useLoadTimeout().isLate ? (
    <KlineProblem problem="late" onRetry={onRetry} />
  ) : (
    <KlineLoading autoPlay {...axis} />
  );

/** The chart library is loaded with the first chart. */
const KlineCanvas = lazy(() => import('./canvas/KlineCanvas'));

const isWithin = (start: number, interval: string, time: number) =>
  time >= start && time < start + getTimeSpan({ rest: interval, ws: interval });

/** How the app speaks to the drawn chart. */
const talkTo = (canvas: KlineCanvasHandle | null) => {
  const send = (message: ChartMessage) => canvas?.send(JSON.stringify(message));
  return {
    update: (data) => send({ type: 'update', data }),
    push: (candle) => send({ type: 'push', candle }),
    clearData: () => send({ type: 'clearData' }),
    updateTrades: (data: DrawnTrades) => send({ type: 'updateTrades', data }),
    updateHandleLine: ({ data }: { data: HandleLine[] }) => send({ type: 'updateHandleLine', data }),
  } satisfies KlineView & Record<string, unknown>;
};

export type DrawnChart = ReturnType<typeof talkTo>;

interface Props {
  /** Says what is drawn to those who can't see it. */
  label: string;
  setup: KlineSetup;
  /** Candles are on their way. */
  isLoading: boolean;
  /** Why there are none. */
  problem?: 'failed' | 'empty';
  onRetry: () => void;
  /** The chart can be told something; again after its page was loaded anew. */
  onReady: (chart: DrawnChart) => void;
  /** The oldest candle is on screen. */
  onLoadMore?: () => void;
  /** What the chart marks, for the details of its candles. */
  trades?: readonly TradeMark[];
  style?: StyleProp<ViewStyle>;
}

/** A drawn chart with all that lies over it: a candle's details, and what stands there until there are candles. */
export const KlineFrame = ({ label, setup, isLoading, problem, onRetry, ...props }: Props) => {
  const { onReady, onLoadMore, trades, style } = props;
  const { enableKlineVibration } = useIndicatorData();
  const canvas = useRef<KlineCanvasHandle>(null);
  const [selected, setSelected] = useState<SelectedCandle>();
  const select = (next: SelectedCandle | undefined) => {
    setSelected(next);
    if (next && enableKlineVibration) hapticTrigger(AppHapticType.selectPrice);
  };
  const [retries, setRetries] = useState(0);
  const retry = () => {
    setRetries(retries + 1);
    setTriedAgain(undefined);
    onRetry();
  };
  const chart = `${label} ${setup.interval}`;
  // What has failed comes back by itself, and without a flicker: what is said of it stands until then.
  const [triedAgain, setTriedAgain] = useState<string>();
  const hasFailed = problem === 'failed';
  const isTrying = isLoading && triedAgain === chart;
  if (triedAgain !== undefined && !isTrying && !hasFailed) setTriedAgain(undefined);
  const tryAgain = () => {
    setTriedAgain(chart);
    onRetry();
  };
  const [axisWidth, setAxisWidth] = useState(0);
  const axis = { yAxisWidthPixels: PixelRatio.getPixelSizeForLayoutSize(axisWidth) };
  const isActive = usePageActive();
  useInterval(tryAgain, hasFailed && isActive ? 5000 : undefined);
  const shownProblem = isTrying ? 'failed' : problem;
  const isFilled = !isLoading && !problem;
  return (
    <View style={[styles.chart, style]}>
      <WatermarkView styleTop="28%" visible={isFilled} {...axis} />
      <View role="img" aria-label={label} style={[styles.fill, !isFilled && styles.hidden]}>
        <Suspense>
          <KlineCanvas
            ref={canvas}
            setup={setup}
            isInWebView={Platform.OS !== 'web'}
            onReady={async () => onReady(talkTo(canvas.current))}
            onLoadMore={async () => onLoadMore?.()}
            onSelect={async (next) => select(next)}
            onAxisWidth={async (width) => setAxisWidth(width)}
            dom={{ scrollEnabled: false, nestedScrollEnabled: false, style: styles.canvas }}
          />
        </Suspense>
      </View>
      {selected && isFilled && (
        <KlineItemMaskView
          candle={selected.candle}
          interval={setup.interval}
          precision={setup.precision}
          isAtRight={selected.isAtLeft}
          trades={trades?.filter(({ time }) => isWithin(selected.candle.time, setup.interval, time))}
        />
      )}
      {isLoading && !isTrying && <KlineOnItsWay key={`${chart} ${retries}`} onRetry={retry} {...axis} />}
      {shownProblem && <KlineProblem problem={shownProblem} onRetry={retry} />}
    </View>
  );
};

const styles = StyleSheet.create({
  chart: { flex: 1, overflow: 'hidden' },
  fill: { flex: 1 },
  hidden: { opacity: 0 },
  canvas: { flex: 1, backgroundColor: 'transparent' },
});

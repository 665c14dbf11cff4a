import { lazy, Suspense, useRef, useState } from 'react';
import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppHapticType, hapticTrigger } from '@/component/toast/hapticTrigger';
import type { HandleLine } from '../../chart/handleLines';
import { useIndicatorData } from '../../chart/indicatorSetting';
import type { KlineView } from '../../chart/KlineDataLoader';
import { KlineLoading } from './brand/KlineLoading';
import { WatermarkView } from './brand/WatermarkView';
import type { KlineCanvasHandle } from './canvas/KlineCanvas';
import type { ChartMessage, KlineSetup, SelectedCandle } from './canvas/chartMessages';
import { KlineItemMaskView } from './KlineItemMaskView';
import { KlineProblem } from './KlineProblem';

/** The chart library is loaded with the first chart. */
const KlineCanvas = lazy(() => import('./canvas/KlineCanvas'));

/** How the app speaks to the drawn chart. */
const talkTo = (canvas: KlineCanvasHandle | null) => {
  const send = (message: ChartMessage) => canvas?.send(JSON.stringify(message));
  return {
    update: (data) => send({ type: 'update', data }),
    push: (candle) => send({ type: 'push', candle }),
    clearData: () => send({ type: 'clearData' }),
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
  style?: StyleProp<ViewStyle>;
}

/** A drawn chart with all that lies over it: a candle's details, and what stands there until there are candles. */
export const KlineFrame = ({ label, setup, isLoading, problem, onRetry, ...props }: Props) => {
  const { onReady, onLoadMore, style } = props;
  const { enableKlineVibration } = useIndicatorData();
  const canvas = useRef<KlineCanvasHandle>(null);
  const [selected, setSelected] = useState<SelectedCandle>();
  const select = (next: SelectedCandle | undefined) => {
    setSelected(next);
    if (next && enableKlineVibration) hapticTrigger(AppHapticType.selectPrice);
  };
  const isFilled = !isLoading && !problem;
  return (
    <View style={[styles.chart, style]}>
      <WatermarkView styleTop="28%" visible={isFilled} />
      <View role="img" aria-label={label} style={[styles.fill, !isFilled && styles.hidden]}>
        <Suspense>
          <KlineCanvas
            ref={canvas}
            setup={setup}
            isInWebView={Platform.OS !== 'web'}
            onReady={async () => onReady(talkTo(canvas.current))}
            onLoadMore={async () => onLoadMore?.()}
            onSelect={async (next) => select(next)}
            dom={{ scrollEnabled: false, style: styles.canvas }}
          />
        </Suspense>
      </View>
      {selected && isFilled && (
        <KlineItemMaskView
          candle={selected.candle}
          precision={setup.precision}
          isAtRight={selected.isAtLeft}
        />
      )}
      {isLoading && <KlineLoading autoPlay />}
      {problem && <KlineProblem isEmpty={problem === 'empty'} onRetry={onRetry} />}
    </View>
  );
};

const styles = StyleSheet.create({
  chart: { flex: 1, overflow: 'hidden' },
  fill: { flex: 1 },
  hidden: { opacity: 0 },
  canvas: { flex: 1, backgroundColor: 'transparent' },
});

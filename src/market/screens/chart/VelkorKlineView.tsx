/*
 * Draws the live candles of a pair by connecting a data loader to a canvas that is loaded on
 * demand. Once the canvas reports that it is ready, a sender for it is kept as `view`, through
 * which the loader and the effect for the price lines reach the canvas. In the other direction,
 * the canvas asks for more candles and reports the selected one through callbacks. The watermark,
 * the loading animation and the problem notice follow from the state of the loader and of `view`.
 */
import { lazy, Suspense, useEffect, useRef, useState } from 'react';
import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { AppHapticType, hapticTrigger } from '@/component/toast/hapticTrigger';
import type { HandleLine } from '../../chart/handleLines';
import { useIndicatorData } from '../../chart/indicatorSetting';
import type { Interval } from '../../chart/Interval';
import type { KlineView, OnRequestData } from '../../chart/KlineDataLoader';
import { toKlineInterval } from '../../chart/klineInterval';
import { useKlineDataLoader } from '../../chart/useKlineDataLoader';
import { EXCHANGE_VIZEDIR2 } from '../../quotation/exchanges';
import { KlineLoading } from './brand/KlineLoading';
import { WatermarkView } from './brand/WatermarkView';
import type { KlineCanvasHandle } from './canvas/KlineCanvas';
import type { ChartMessage, SelectedCandle } from './canvas/chartMessages';
import { KlineItemMaskView } from './KlineItemMaskView';
import { KlineProblem } from './KlineProblem';
import { type PriceMarks, useHandleLines } from './useHandleLines';
import { useKlineSetup } from './useKlineSetup';

/** The chart library is loaded with the first chart. */
const KlineCanvas = lazy(() => import('./canvas/KlineCanvas'));

interface Props extends PriceMarks {
  /** The market's id; the own spot market when left out. */
  exchange?: string;
  base: string;
  quote: string;
  interval: Interval;
  /** Decimals of the pair's prices. */
  precision: number;
  /** Shows 1 ÷ the price, for coin-margined pairs. */
  isInverted?: boolean;
  /** The first load reaches further back. */
  needLargeValue?: boolean;
  /** Whether the chart is on screen. */
  isActive?: boolean;
  onRequestData?: OnRequestData;
  style?: StyleProp<ViewStyle>;
}

/** How the app speaks to the drawn chart. */
const talkTo = (canvas: KlineCanvasHandle | null) => {
  // Messages cross as JSON text, so their data must survive `JSON.stringify`: undefined fields are
  // dropped, and `NaN` becomes null. With a null canvas, nothing is sent.
  const send = (message: ChartMessage) => canvas?.send(JSON.stringify(message));
  return {
    update: (data) => send({ type: 'update', data }),
    push: (candle) => send({ type: 'push', candle }),
    clearData: () => send({ type: 'clearData' }),
    updateHandleLine: ({ data }: { data: HandleLine[] }) => send({ type: 'updateHandleLine', data }),
  } satisfies KlineView & Record<string, unknown>;
};

/** The live candle chart of a pair, with what the user has chosen to see on it. It fills its place. */
export const VelkorKlineView = (props: Props) => {
  const { exchange = EXCHANGE_VIZEDIR2, base, quote, interval, precision, isActive = true } = props;
  const { isInverted = false, needLargeValue = false, onRequestData, style } = props;
  const translate = useStr();
  const { enableKlineVibration } = useIndicatorData();
  const canvas = useRef<KlineCanvasHandle>(null);
  // Undefined until the canvas is ready. It is state rather than a ref, because the component must
  // render again for the loader and the effect below to receive it.
  const [view, setView] = useState<ReturnType<typeof talkTo>>();
  const [selected, setSelected] = useState<SelectedCandle>();

  const { loading, loadError, isEmpty, loadMore, reload } = useKlineDataLoader({
    exchange,
    base,
    quote,
    interval: toKlineInterval(interval),
    isInverted,
    precision,
    needLargeValue,
    isActive,
    onRequestData,
    view,
  });

  const setup = useKlineSetup(interval, precision);
  // Takes all the props, as they include the `PriceMarks`.
  const lines = useHandleLines(props, precision);
  // Depends on `view` as well, so that lines known before the canvas was ready are sent as soon as
  // it is.
  useEffect(() => view?.updateHandleLine({ data: lines }), [view, lines]);

  // Undefined removes the mask and never vibrates. A candle vibrates only if the user's setting
  // allows it.
  const select = (next: SelectedCandle | undefined) => {
    setSelected(next);
    if (next && enableKlineVibration) hapticTrigger(AppHapticType.selectPrice);
  };

  // Compares with undefined, so that an error with a falsy value, such as an empty text, counts
  // too.
  const hasProblem = loadError !== undefined || isEmpty;
  // While this is false, the canvas is only transparent, not unmounted. If it were rendered only
  // once filled, `onReady` could never set the `view` that being filled requires.
  const isFilled = view !== undefined && !loading && !hasProblem;
  return (
    <View style={[styles.chart, style]}>
      <WatermarkView styleTop="28%" visible={isFilled} />
      <View
        role="img"
        aria-label={translate('kline_label', { base, quote })}
        style={[styles.fill, !isFilled && styles.hidden]}
      >
        <Suspense>
          <KlineCanvas
            ref={canvas}
            setup={setup}
            isInWebView={Platform.OS !== 'web'}
            onReady={async () => setView(talkTo(canvas.current))}
            onLoadMore={async () => loadMore()}
            onSelect={async (next) => select(next)}
            dom={{ scrollEnabled: false, style: styles.canvas }}
          />
        </Suspense>
      </View>
      {selected && (
        <KlineItemMaskView candle={selected.candle} precision={precision} isAtRight={selected.isAtLeft} />
      )}
      {(loading || !view) && <KlineLoading autoPlay />}
      {hasProblem && <KlineProblem isEmpty={isEmpty} onRetry={reload} />}
    </View>
  );
};

const styles = StyleSheet.create({
  chart: { flex: 1, overflow: 'hidden' },
  fill: { flex: 1 },
  hidden: { opacity: 0 },
  canvas: { flex: 1, backgroundColor: 'transparent' },
});

'use dom';

import { type DOMImperativeFactory, type DOMProps, useDOMImperativeHandle } from 'expo/dom';
import { type Ref, useEffect, useEffectEvent, useRef } from 'react';
import type { ChartMessage, KlineSetup, SelectedCandle } from './chartMessages';
import { KlineChart } from './KlineChart';

export interface KlineCanvasHandle extends DOMImperativeFactory {
  /** Takes a `ChartMessage` as JSON. */
  send: (message: unknown) => void;
}

/** Callbacks return promises, as a web view can only call the app asynchronously. */
interface Props {
  ref: Ref<KlineCanvasHandle>;
  setup: KlineSetup;
  /** On phones, the chart is in its own web view. */
  isInWebView: boolean;
  /** Called when the chart is ready for messages, also after its web view was reloaded. */
  onReady: () => Promise<void>;
  /** Called when the oldest candle becomes visible. */
  onLoadMore: () => Promise<void>;
  /** Called with `undefined` when the selection ends. */
  onSelect: (selected: SelectedCandle | undefined) => Promise<void>;
  /** Reports the width of the price axis. */
  onAxisWidth: (width: number) => Promise<void>;
  dom?: DOMProps;
}

/** Canvas of a chart: within the page in browsers. On phones, 'use dom' above lets Expo render it in a web view. */
export default function KlineCanvas({ ref, setup, isInWebView, ...events }: Props) {
  const { onReady, onLoadMore, onSelect, onAxisWidth } = events;
  const host = useRef<HTMLDivElement>(null);
  const chart = useRef<KlineChart>(null);
  const ready = useEffectEvent(() => void onReady());
  const loadMore = useEffectEvent(() => void onLoadMore());
  const select = useEffectEvent((selected: SelectedCandle | undefined) => void onSelect(selected));
  const reportAxisWidth = useEffectEvent((width: number) => void onAxisWidth(width));

  useDOMImperativeHandle(
    ref,
    () => ({ send: (message) => chart.current?.receive(JSON.parse(String(message)) as ChartMessage) }),
    [],
  );
  useEffect(() => {
    if (!host.current) return undefined;
    const newChart = new KlineChart(host.current, {
      onLoadMore: () => loadMore(),
      onSelect: (selected) => select(selected),
      onAxisWidth: (width) => reportAxisWidth(width),
    });
    chart.current = newChart;
    ready();
    return () => newChart.dispose();
  }, []);
  useEffect(() => chart.current?.applySetup(setup), [setup]);

  // `isolate` keeps the chart's layers below the app's own views.
  const style = { width: '100%', height: isInWebView ? '100vh' : '100%', isolation: 'isolate' } as const;
  // `ltr` keeps values after their label in right-to-left languages.
  return <div ref={host} dir="ltr" style={style} />;
}

'use dom';

import { type DOMImperativeFactory, type DOMProps, useDOMImperativeHandle } from 'expo/dom';
import { type Ref, useEffect, useEffectEvent, useRef } from 'react';
import type { ChartMessage, KlineSetup, SelectedCandle } from './chartMessages';
import { KlineChart } from './createKlineChart';

export interface KlineCanvasHandle extends DOMImperativeFactory {
  /** Takes a `ChartMessage` as JSON. */
  send: (message: unknown) => void;
}

interface Props {
  ref: Ref<KlineCanvasHandle>;
  setup: KlineSetup;
  /** On phones the chart fills a web view of its own. */
  isInWebView: boolean;
  /** The chart can be told something; again after its page was loaded anew. */
  onReady: () => Promise<void>;
  onLoadMore: () => Promise<void>;
  onSelect: (selected: SelectedCandle | undefined) => Promise<void>;
  /** The prices at the right take so much. */
  onAxisWidth: (width: number) => Promise<void>;
  dom?: DOMProps;
}

/** The drawn chart: in the page itself in browsers, in a web view on phones. */
export default function KlineCanvas({ ref, setup, isInWebView, ...events }: Props) {
  const { onReady, onLoadMore, onSelect, onAxisWidth } = events;
  const host = useRef<HTMLDivElement>(null);
  const chart = useRef<KlineChart>(null);
  const ready = useEffectEvent(() => void onReady());
  const loadMore = useEffectEvent(() => void onLoadMore());
  const select = useEffectEvent((selected: SelectedCandle | undefined) => void onSelect(selected));
  const tellAxis = useEffectEvent((width: number) => void onAxisWidth(width));

  useDOMImperativeHandle(
    ref,
    () => ({ send: (message) => chart.current?.receive(JSON.parse(String(message)) as ChartMessage) }),
    [],
  );
  useEffect(() => {
    if (!host.current) return undefined;
    const drawn = new KlineChart(host.current, {
      onLoadMore: () => loadMore(),
      onSelect: (selected) => select(selected),
      onAxisWidth: (width) => tellAxis(width),
    });
    chart.current = drawn;
    ready();
    return () => drawn.dispose();
  }, []);
  useEffect(() => chart.current?.setUp(setup), [setup]);

  // The chart's own layers stay below what the app lays over it.
  const style = { width: '100%', height: isInWebView ? '100vh' : '100%', isolation: 'isolate' } as const;
  // Else figures behind a colon stand before it in languages that are read from the right.
  return <div ref={host} dir="ltr" style={style} />;
}

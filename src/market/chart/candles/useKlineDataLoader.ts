import { useEffect, useState, useSyncExternalStore } from 'react';
import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';
import type { KlineView } from './DisplayedCandles';
import { KlineDataLoader, type KlineSource, type OnRequestData } from './KlineDataLoader';

interface Inputs extends KlineSource {
  /** Whether the chart is on screen. Hidden charts receive no live candles. */
  isActive: boolean;
  onRequestData?: OnRequestData;
  /** Undefined until the chart is ready. */
  view?: KlineView;
}

/** Loads the candles of a pair and an interval into a chart, and keeps them up to date. */
export const useKlineDataLoader = (inputs: Inputs) => {
  const { exchange, base, quote, interval, isInverted, needLargeValue, feed, isActive } = inputs;
  const { onRequestData, view } = inputs;
  // Only inverted prices (1 ÷ price) are rounded. For others, a constant avoids a reload when the pair's precision changes.
  const precision = isInverted ? inputs.precision : 0;
  const [loader] = useState(() => new KlineDataLoader());

  const status = useSyncExternalStore(loader.subscribe, loader.getStatus, loader.getStatus);

  useEffect(() => {
    Object.assign(loader, { isActive, onRequestData });
  }, [loader, isActive, onRequestData]);
  useEffect(() => loader.setView(view), [loader, view]);
  useEffect(
    () => loader.open({ exchange, base, quote, interval, isInverted, precision, needLargeValue, feed }),
    [loader, exchange, base, quote, interval, isInverted, precision, needLargeValue, feed],
  );

  useEffect(() => {
    if (!isActive) return undefined;
    // `feed` replaces the exchange as the source of candles.
    const candles = feed
      ? feed.live(interval)
      : getGlobalQuotationSocketMgr()
          .getKlineWebSocket()
          .getKlineObservable({ market: exchange, base, quote, interval: interval.ws });
    // The sources reconnect by themselves. After any other error, the chart keeps its candles.
    const live = candles.subscribe({ next: (candle) => loader.receive(candle), error: () => {} });
    return () => live.unsubscribe();
  }, [loader, isActive, exchange, base, quote, interval, feed]);

  return {
    ...status,
    loadMore: () => loader.loadMore(),
    reload: () => loader.reload(),
  };
};

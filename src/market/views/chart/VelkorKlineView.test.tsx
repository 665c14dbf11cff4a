/*
 * Renders the chart view with a stub in place of its frame and counts how often price lines reach
 * the chart.
 */
import { render } from '@testing-library/react';
import { useEffect } from 'react';
import { NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { QuotationService } from '@/market/chart/candles/QuotationService';
import { Interval } from '@/market/chart/Interval';
import type { DrawnChart } from './KlineFrame';
import { VelkorKlineView } from './VelkorKlineView';

/** Receives the price lines that the chart would draw. */
const onUpdateLines = vi.hoisted(() => vi.fn());
vi.mock('./KlineFrame', () => ({
  KlineFrame: ({ onReady }: { onReady: (ready: Partial<DrawnChart>) => void }) => {
    useEffect(() => {
      // The view passes its state setter, which keeps its identity, so the effect hands over one
      // object per mount. The view compares charts by identity and would send the lines again to a
      // new one.
      onReady({ updateHandleLine: onUpdateLines, updateTrades: () => {}, clearData: () => {} });
    }, [onReady]);
    return null;
  },
}));

test('sends price lines to the chart only when one has changed', () => {
  vi.spyOn(QuotationService, 'getKlineData').mockReturnValue(NEVER);
  // Each call builds a new `otherLines` array, so an equal price still arrives as a new object and
  // only a comparison by content can skip it.
  const chart = (price: number) => (
    <VelkorKlineView
      base="BTC"
      quote="USDT"
      interval={Interval.minute}
      precision={2}
      otherLines={[{ price, label: 'Mark', color: '#000' }]}
    />
  );
  const { rerender } = render(chart(1));
  rerender(chart(1));
  expect(onUpdateLines).toHaveBeenCalledTimes(1);
  rerender(chart(2));
  expect(onUpdateLines).toHaveBeenCalledTimes(2);
  expect(onUpdateLines).toHaveBeenLastCalledWith({ data: [expect.objectContaining({ price: 2 })] });
});

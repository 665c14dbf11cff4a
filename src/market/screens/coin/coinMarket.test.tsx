import { renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Dimensions } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { expect, test } from 'vitest';
import { mergeInfoOf } from './push/mergeInfo';
import { useMainContainerUI } from './useMainContainerUI';

test('reads NaN from a notification without the time and ratio of a merged coin', () => {
  expect(mergeInfoOf({ base: 'BTC', quote: 'USDT' })).toEqual({
    merge_time: Number.NaN,
    multiplier: Number.NaN,
    type: undefined,
    symbol: 'BTC_USDT',
  });
});

const frame = { x: 0, y: 0, width: 390, height: 844 };

test("divides the page's height between chart and trade form, above the system's navigation bar", () => {
  // 12 pixels below the content, and 48 above it.
  const content = Dimensions.get('window').height - 12 - 48;
  /** `trading`: height of the trade form, undefined until it is measured. `bottom`: height of the navigation bar. */
  const layoutFor = (trading?: number, bottom = 0) => {
    const initialMetrics = { frame, insets: { top: 0, bottom, left: 0, right: 0 } };
    const wrapper = ({ children }: { children: ReactNode }) => (
      <SafeAreaProvider initialMetrics={initialMetrics}>{children}</SafeAreaProvider>
    );
    return renderHook(() => useMainContainerUI(48, trading), { wrapper }).result.current;
  };
  // `header…` are heights of the part above the trade form.
  expect(layoutFor()).toEqual({
    tradingHeight: undefined,
    headerHeight: undefined,
    // Leaves the minimum height for the trade form.
    headerHeightInMarketOrder: content - 106,
    tradinBottomOffset: 12,
  });
  expect(layoutFor(64)).toMatchObject({ tradingHeight: 64, headerHeight: content - 64 });
  expect(layoutFor(64, 48)).toMatchObject({ headerHeight: content - 64 - 48, tradinBottomOffset: 12 + 48 });
});

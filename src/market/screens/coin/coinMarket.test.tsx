import { renderHook } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test } from 'vitest';
import { mergeInfoOf } from './push/mergeInfo';
import { useMainContainerUI } from './useMainContainerUI';

test('a notification that tells of no merge gives no numbers', () => {
  expect(mergeInfoOf({ base: 'BTC', quote: 'USDT' })).toEqual({
    merge_time: Number.NaN,
    multiplier: Number.NaN,
    type: undefined,
    symbol: 'BTC_USDT',
  });
});

test('the height of a page is shared out below its bar', () => {
  const content = Dimensions.get('window').height - 12 - 48;
  const share = (trading?: number) => renderHook(() => useMainContainerUI(48, trading)).result.current;
  expect(share()).toEqual({
    tradingHeight: undefined,
    headerHeight: undefined,
    headerHeightInMarketOrder: content - 106,
    tradinBottomOffset: 12,
  });
  expect(share(64)).toMatchObject({ tradingHeight: 64, headerHeight: content - 64 });
});

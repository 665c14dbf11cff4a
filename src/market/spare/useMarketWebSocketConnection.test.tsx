/*
 * Checks that the hook stays undefined while inactive and, once activated, delivers a record that
 * the shared manager received beforehand.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { getGlobalQuotationSocketManager } from '@/market/quotation/version3/getGlobalQuotationSocketManager';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { useMarketWebSocketConnection } from './requests';

test('returns the measurements of the connection while active', async () => {
  setDependenciesForTests('http://127.0.0.1');
  const manager = getGlobalQuotationSocketManager();
  const { result, rerender } = renderHook(useMarketWebSocketConnection, { initialProps: false });
  const record = { duration: 80, channel: 'kline', timeStamp: 1 };
  act(() => manager.pushRecord(record));
  expect(result.current).toBeUndefined();
  rerender(true);
  // The hook stores records in a transition, so they may appear only after `rerender` has
  // returned.
  await waitFor(() => expect(result.current?.get('kline')).toEqual([record]));
});

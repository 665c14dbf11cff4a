/*
 * Checks how preferences are stored per user, fall back to defaults and reach mounted hooks. Each
 * test signs in with user ids of its own, so their storage keys don't collide.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { accountInfo } from '@/account/state/accountInfo';
import { StorageUtils } from '@/network/store/StorageUtils';
import {
  GetAppPreferences,
  SetAppPreferences,
  useAppPreferences,
  useFuturesOrderType,
} from './appPreferences';

/**
 * The storage key is built from `accountInfo.read()` on each access, so calling this again
 * switches to another user's preferences at once.
 */
const signIn = (userId: string) => vi.spyOn(accountInfo, 'read').mockReturnValue({ userId });

test('updates all views of a preference, and stores it per user', () => {
  signIn('a');
  // Whether futures orders have to be confirmed: on by default.
  const { result, rerender } = renderHook(() => useAppPreferences('tradeOrder'));
  expect(result.current).toBe(true);
  act(() => SetAppPreferences('tradeOrder', false));
  expect(result.current).toBe(false);
  signIn('b');
  // The mocked change of user sends no event, so the hook reads the key of `b` only when rendered
  // again. Nothing is stored there, which gives the default.
  rerender();
  expect(result.current).toBe(true);
  signIn('a');
  expect(GetAppPreferences('tradeOrder')).toBe(false);
});

test('ignores stored values that are no longer allowed', () => {
  signIn('c');
  StorageUtils.setObject('trade_choices/c', {
    orderPairType: 'some',
    tradeOrder: 'no',
    spotOrderType: 'LIMIT',
  });
  // Neither `some` nor `no` is among the allowed values, so the first one of each list is
  // returned: `all` and `true`.
  expect([GetAppPreferences('orderPairType'), GetAppPreferences('tradeOrder')]).toEqual(['all', true]);
  // Storing one preference keeps the others.
  SetAppPreferences('orderPairType', 'current');
  expect(GetAppPreferences('spotOrderType')).toBe('LIMIT');
});

test('falls back to a market order where one-click orders are not supported', () => {
  signIn('d');
  SetAppPreferences('orderType', 'OneClick');
  // Both calls read the same stored `OneClick`, and only the form differs.
  const { result } = renderHook(() => [useFuturesOrderType(), useFuturesOrderType({ isOneClickForm: true })]);
  expect(result.current).toEqual(['market', 'OneClick']);
});

/*
 * Checks that the shared filter of the bot list returns to its defaults when the user changes.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { notifyUserChange } from '@/network/user/userChange';
import { setBotFilterInfo, useBotFilterInfo } from './botFilter';

test('resets the filter after a change of user', () => {
  const { result } = renderHook(useBotFilterInfo);
  act(() => setBotFilterInfo({ orderType: ['smart_rebalance'], orderPairType: 'current' }));
  expect(result.current.orderType).toEqual(['smart_rebalance']);
  // The filter is stored outside the component, so `act` lets the hook render again first.
  act(notifyUserChange);
  expect(result.current).toMatchObject({ orderType: 'all', orderPairType: 'all' });
});

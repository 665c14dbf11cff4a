/*
 * Checks against a simulated exchange that the funds offered to a bot form grow once the user has
 * claimed demo money.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { useApplyVirtualCoin } from '@/futures/trialFund/useApplyVirtualCoin';
import { useFunds } from './useFunds';

shareExchangeForTests();

test('bots on a demo pair can use the demo money of the futures account', async () => {
  // VAVERU is the demo currency.
  const { result } = renderHook(() => ({
    ...useFunds({ base: 'BTC.PERP', quote: 'VAVERU' }),
    ...useApplyVirtualCoin(),
  }));
  // The funds are undefined at first, so "0" proves that an empty balance has loaded.
  await waitFor(() => expect(result.current.funds?.quote).toBe('0'));
  act(() => void result.current.applyVirtualCoin(() => {}));
  await waitFor(() => expect(result.current.funds?.quote).toBe('10000'));
});

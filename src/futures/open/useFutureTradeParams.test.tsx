import { act, renderHook, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { useFutureTradeParams } from './useFutureTradeParams';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox();
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

test('rejects orders until account and pair are loaded, and then calculates the values of the form', async () => {
  const symbol = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5, precisionCost: 4 });
  // `cost`: the amount is the margin.
  const { result } = renderHook(() =>
    useFutureTradeParams({ symbol, orderType: 'MARKET', side: 'BUY', amount: '100', investSide: 'cost' }),
  );
  expect(result.current.isReady).toBe(false);
  expect(result.current.verifyCanTrade).toThrow(expect.objectContaining({ code: 'TRADE_NO_CURRENT_PRICE' }));
  await waitFor(() => expect(result.current.figures?.maxQuantity.greaterThan(0)).toBe(true));
  // Slightly less than 100, as the quantity is rounded down.
  expect(result.current.figures?.margin.toNumber()).toBeCloseTo(100, -1);
  // The futures account has 4,000 USDT.
  expect(result.current.maxAmount.toNumber()).toBeGreaterThan(3900);
  // 100 USDT with a leverage of 10.
  expect(result.current.verifyCanTrade()).toMatchObject({ request: { spending: '1000' } });
  const outcome = await act(() =>
    result.current.createOrder({
      // Not called for market orders: it asks about limit prices that are far from the market.
      confirmPrice: () => ({ about: 'price', ask: () => of(false) }),
      onOutcome: () => {},
    }),
  );
  expect(outcome).toMatchObject({ status: 'accepted' });
});

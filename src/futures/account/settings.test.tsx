/*
 * Runs changes of position mode, leverage and margin mode through the app's own functions against
 * a sandbox server, and checks both the outcomes and what the hooks then display. Every test gets
 * a sandbox of its own with a signed-in user, so it has to create the orders, positions and modes
 * it relies on. Changes resolve with an outcome even when rejected, which is why the tests match
 * on `status` instead of catching errors.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { useFutureLeverageInfo } from '@/futures/pair/useFutureLeverageInfo';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { setPositionMode } from './positionMode';
import { useFPBalanceInfo } from './positionsList';
import {
  setSymbolMarginType,
  symbolSettingsOf,
  updateFutureLeverageV2,
  useFuturesSymbolTradeInfo,
} from './symbolSettings';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox();
  // Has to follow the start, as the origin is only known then.
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

const symbol = 'BTC.PERP/USDT';
/** Replaces the toast that reports the outcome of a change. */
const silent = () => {};

// `BUYSELL` is the one-way mode, in which the account starts; `OPENCLOSE` is the hedge mode.
test('rejects another position mode while orders are open, and accepts the current one', async () => {
  // Far below the sandbox's price, so the order stays open.
  const order = { symbol, side: 'BUY', type: 'LIMIT', price: '30000', amount: '0.01', position_side: 'BOTH' };
  await firstValueFrom(postCustomOrder(order));
  const rejected = { status: 'rejected', error: { code: 'TRADE_CHANGED_POSITION_MODE_FAILURE' } };
  expect(await setPositionMode('OPENCLOSE', silent)).toMatchObject(rejected);
  expect(await setPositionMode('BUYSELL', silent)).toMatchObject({ status: 'accepted' });
});

test('updates leverage and margin mode for all subscribers of a pair', async () => {
  // Two separate hooks for the same pair, so that the test shows a change reaching both, not just
  // one reader.
  const readers = [0, 1].map(() => renderHook(() => useFuturesSymbolTradeInfo(symbol)));
  // The leverage of new accounts in the sandbox.
  await waitFor(() => expect(readers[1]?.result.current?.leverage).toBe(10));
  await act(() => updateFutureLeverageV2({ symbol, leverage: 12 }, silent));
  // This mode isn't sent to the server. The readers get it because the refresh after the change
  // runs `fetchSettings`, which puts the stored mode over the server's.
  await act(() => setSymbolMarginType({ symbol, mode: 'COMPLETELY_ISOLATED' }, silent));
  const expected = { symbol, leverage: 12, marginType: 'COMPLETELY_ISOLATED' };
  await waitFor(() => expect(readers.map(({ result }) => result.current)).toEqual([expected, expected]));
  // More than the pair allows.
  expect(await updateFutureLeverageV2({ symbol, leverage: 500 }, silent)).toMatchObject({
    status: 'rejected',
  });
  expect(readers[0]?.result.current?.leverage).toBe(12);
});

test('allows a leverage at which only the sum of the long and the short position exceeds the maximum', async () => {
  // Comes before the orders, as these name a LONG and a SHORT side.
  await setPositionMode('OPENCLOSE', silent);
  // Leaves enough margin for both positions.
  await updateFutureLeverageV2({ symbol, leverage: 50 }, silent);
  // Sent twice per side: 2 × 0.45 = 0.9 long and 0.9 short, so 1.8 in total.
  const order = { symbol, type: 'MARKET_QTY', amount: '0.45' };
  const [long, short] = [
    { ...order, side: 'BUY', position_side: 'LONG' },
    { ...order, side: 'SELL', position_side: 'SHORT' },
  ] as const;
  // Larger orders would need a verification.
  for (const part of [long, long, short, short]) await firstValueFrom(postCustomOrder(part));
  const symbolInfo = { symbol, base: 'BTC.PERP', quote: 'USDT' };
  const { result } = renderHook(() => ({
    ...useFutureLeverageInfo({ symbolInfo, destLeverage: 100 }),
    value: Number(useFPBalanceInfo(symbolInfo.base, symbolInfo.quote).positionValue),
  }));
  // `positionValue` adds absolute values, so the two sides don't cancel out. Without this wait,
  // the next check could pass before the positions have loaded.
  await waitFor(() => expect(result.current.value).toBeGreaterThan(Number(result.current.maxNotional)));
  expect(result.current.isTooLarge).toBe(false);
  expect(await updateFutureLeverageV2({ symbol, leverage: 100 }, silent)).toMatchObject({
    status: 'accepted',
  });
});

test('rejects a response with an unknown margin mode', async () => {
  // Replaces all enum values by unknown ones. 3841 is the code for malformed responses.
  await sandbox.simulate('responses', { kind: 'unknownValues' });
  // The pair must not be in one-click mode: `fetchSettings` would then use the stored mode and
  // never notice the unknown one. A test above selects that mode for the BTC pair.
  await expect(queries.fetch(symbolSettingsOf('ETH.PERP/USDT'))).rejects.toMatchObject({ code: 3841 });
});

import { firstValueFrom, NEVER } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { FutureOrdersCloseAllPositions } from '@/futures/close/closeEach';
import * as futuresRequests from '@/futures/requests';
import { reverseWithRequest } from '@/futures/reverse/reverseManual';
import { reverseRequests } from '@/futures/reverse/reverseRequests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import type { Data } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { postCustomOrder } from './postOrder';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

const symbol = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5, precisionCost: 4 });
const account = async () => toCustomAsset(await firstValueFrom(futuresRequests.queryFutures('/account')));
const post = (path: string, data: Data) => firstValueFrom(futuresRequests.changeFutures(path, data));
/** Opens a position with a value of 9000 USDT. The account has 4000 USDT, and the default leverage is 10. */
const open = (side: 'BUY' | 'SELL', position_side: string, pair = symbol.symbol) =>
  firstValueFrom(postCustomOrder({ symbol: pair, side, type: 'MARKET', position_side, spending: '9000' }));

// In the one-way mode BUYSELL, the position side of orders is always BOTH. In the hedge mode OPENCLOSE, a pair can have a long
// and a short position.
test.each([
  ['BUYSELL', 'BOTH'],
  ['OPENCLOSE', 'SHORT'],
])('in position mode %s, reverses a position that uses most of the balance', async (position_mode, side) => {
  await post('/account/position_mode', { position_mode });
  // The margin is a third of 9000 USDT, so 3000 of 4000 USDT are in use.
  await post('/symbol_config/leverage', { symbol: symbol.symbol, leverage: '3' });
  await open('SELL', side);
  const asset = await account();
  const [position] = asset.positions;
  if (!position) throw new Error('There is no position');
  // The quantity of a short position is negative.
  const price = Number(position.positionValue) / -Number(position.positionQuantity);
  const prices = { latestPrice: price, markPrice: price, feeRate: '0.0005' };
  const requests = reverseRequests({ position, symbol, asset, ...prices });
  const outcome = await reverseWithRequest(
    position.position_id,
    requests,
    // Never called, as these orders need no verification.
    () => NEVER,
    () => {},
  );
  expect(outcome).toMatchObject({ status: 'accepted' });
  const [reversed] = (await account()).positions;
  expect(reversed?.position_side).toBe('LONG');
  expect(Number(reversed?.positionQuantity)).toBeCloseTo(-Number(position.positionQuantity), 2);
});

test('a reversal opens nothing before the old position is closed', async () => {
  await open('BUY', 'BOTH');
  const asset = await account();
  const [position] = asset.positions;
  if (!position) throw new Error('There is no position');
  const price = Number(position.positionValue) / Number(position.positionQuantity);
  const prices = { latestPrice: price, markPrice: price, feeRate: '0.0005' };
  // With this minimum for market orders, the second order would be too small, so no request is created.
  const limit = { dumping: { min: '1000', max: '2000' } };
  expect(() => reverseRequests({ position, symbol: { ...symbol, limit }, asset, ...prices })).toThrow(
    expect.objectContaining({ code: 'TRADE_QTY_LOW_THAN_MIN' }),
  );
  // The position has the minimum size, but after the fees the margin doesn't suffice for another one.
  const ownSize = { dumping: { min: position.positionQuantity, max: '2000' } };
  expect(() =>
    reverseRequests({ position, symbol: { ...symbol, limit: ownSize }, asset, ...prices }),
  ).toThrow(expect.objectContaining({ code: 'TRADE_CHANGED_LEVERAGED_LOW_MARGIN' }));
  const [close, second] = reverseRequests({ position, symbol, asset, ...prices });
  // The limit is not reached yet, so the closing order stays open.
  const slow = { ...close, type: 'LIMIT' as const, price: (price * 1.2).toFixed(1) };
  const ended = reverseWithRequest(
    position.position_id,
    [slow, second],
    () => NEVER,
    () => {},
  );
  const orders = (path: string) => fetchFuturesListForTests(path, 'orders');
  await vi.waitFor(async () => expect(await orders('/orders/active')).toHaveLength(1));
  // Longer than the interval at which the reversal looks for the fill.
  await new Promise((resolve) => setTimeout(resolve, 700));
  expect((await account()).positions).toMatchObject([{ positionQuantity: position.positionQuantity }]);
  // The price changes from the next second on.
  await sandbox.simulate('price', { coin: 'BTC', factor: 1.3 });
  sandbox.clock.shift(5000);
  expect(await ended).toMatchObject({ status: 'accepted' });
  expect((await account()).positions).toMatchObject([{ position_side: 'SHORT' }]);
});

test('closing all positions returns which ones are closed, rejected or still open', async () => {
  await open('BUY', 'BOTH');
  await open('SELL', 'BOTH', 'ETH.PERP/USDT');
  const { positions } = await account();
  // The account has no such position, so its order is rejected.
  const gone = { position_id: 'gone', symbol: 'SOL.PERP/USDT', positionQuantity: '1' };
  const outcomes = await FutureOrdersCloseAllPositions([...positions, gone]);
  expect(outcomes).toEqual({ successPositions: positions, errorPositions: [gone], openPositions: [] });
  expect((await account()).positions).toEqual([]);
  // With a time limit of 0, the function returns before the responses.
  expect(await FutureOrdersCloseAllPositions(positions.slice(0, 1), 0)).toMatchObject({
    openPositions: [{ symbol: 'BTC.PERP/USDT' }],
  });
});

import { expect, test } from 'vitest';
import { findPlacedOrder } from './findFuturesOrder';
import type { FutureOrderRequest } from './verifyFuturesOrder';

const symbol = 'BTC.PERP/USDT';
const purchase: FutureOrderRequest = {
  symbol,
  type: 'MARKET',
  side: 'BUY',
  position_side: 'LONG',
  spending: '1000',
};
/** The records below have no request id, so that orders are only recognised by their values and time. */
const sent = { id: 'own', since: Date.UTC(2026, 5, 1) };
let ids = 0;
const record = (more: object) => {
  ids += 1;
  // Worth slightly less than the 1,000 that were to be spent.
  const filled = { qty: '0.02', filled: '0.02', average: '49990' };
  return {
    id: String(ids),
    symbol,
    // Responses have other names for market orders than requests.
    type: 'market_amt',
    side: 'BUY',
    position_side: 'LONG',
    timestamp: sent.since + 2000,
    ...filled,
    ...more,
  };
};

test.each([
  ['with the same value', {}, true],
  ['that closes a short position', { position_side: 'SHORT' }, false],
  ['with a limit price', { type: 'limit', price: '49990' }, false],
  ['with a higher value', { qty: '0.03', filled: '0.03' }, false],
  ['from before the request', { timestamp: sent.since - 1000 }, false],
])('after a lost response, an order %s (%o) is recognised as the sent one: %s', (_, more, isFound) => {
  const row = record(more);
  expect(findPlacedOrder([row], sent, purchase)?.id).toBe(isFound ? row.id : undefined);
});

test('throws if a partially filled order could be the one that was sent or a smaller one', () => {
  expect(() => findPlacedOrder([record({ filled: '0.01' })], sent, purchase)).toThrow('does not show yet');
});

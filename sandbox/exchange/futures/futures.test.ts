/*
 * Tests the simulated exchange as a whole. One test builds an exchange with the demo account's
 * history and checks what its friend holds. The other runs the same trades twice, each in a fresh
 * world from `openFutures`, and compares the final accounts, so a result that depends on how often
 * `jump` is called makes it fail.
 */
import { expect, test } from 'vitest';
import { friendId } from '../../account/accounts';
import { day } from '../../core/spans';
import { createExchange } from '../exchange';
import { money } from '../money';
import { openFutures } from './forTests';

test('the demo account’s friend has open and closed positions', () => {
  const { world } = openFutures();
  // The exchange from `openFutures` has no history, so a second one is created on the same world
  // with the default, which includes it.
  const { positions, futures } = createExchange(world);
  expect(positions.accountOf(friendId).positions).toMatchObject([
    { symbol: 'SOL.PERP/USDT', position_side: 'SHORT' },
    { symbol: 'BTC.PERP/USDT', position_side: 'LONG' },
  ]);
  expect(positions.endedOf(friendId).map(({ ended }) => ended?.flag)).toEqual(['CLOSED', 'CLOSED']);
  expect(futures.of(friendId).filter(({ status }) => status === 'open')).toHaveLength(1);
});

test('has the same final balance whether time runs in small steps or in one jump', () => {
  const runForTenDays = (steps: number) => {
    const { exchange, jump, pairOf, priceAt, fund, openPositions, order, createTrigger } = openFutures();
    fund(5000);
    order('BUY', '0.3');
    const [{ position_id: positionId } = { position_id: '' }] = openPositions();
    // The defaults of `createTrigger` make this a sale that closes the long position.
    createTrigger({
      positionId,
      comparison: 'TRAILING_UP_BACK',
      callback: { type: 'CALLBACK_RANGE', value: money(900) },
    });
    const eth = pairOf('ETH.PERP/USDT');
    order('SELL', '2', { pair: eth, price: priceAt(1.01, eth) });
    order('BUY', '0.1', { price: priceAt(0.99) });
    createTrigger({
      side: 'BUY',
      type: 'MARKET_QTY',
      positionSide: 'BOTH',
      price: priceAt(0.985),
      quantity: money('0.2'),
    });
    // With 720 steps, each jump also checks the ledger, so an imbalance midway fails too.
    for (let i = 0; i < steps; i += 1) jump((10 * day) / steps);
    return { ...exchange.positions.accountOf('1'), orders: exchange.futures.of('1').length };
  };
  // Steps of 20 minutes.
  expect(runForTenDays(10 * 24 * 3)).toEqual(runForTenDays(1));
});

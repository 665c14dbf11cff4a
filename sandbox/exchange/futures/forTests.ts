// Opens the simulated exchange for tests of manual futures trading.

import { expect } from 'vitest';
import { createClock } from '../../core/clock';
import type { World } from '../../core/service';
import { createMarket } from '../../market/market';
import { createExchange } from '../exchange';
import { houseAccount } from '../ledger';
import { money } from '../money';
import type { FuturesRequest } from './order';
import type { TriggerRequest } from './trigger';

export const start = Date.UTC(2026, 5, 1);
export const user = '1';

/** Creates an exchange without the demo account's history. The time only changes in `jump`, `step` and `moveTo`. */
export const openFutures = () => {
  // 1 is the seed of the prices.
  const world: World = { clock: createClock(start), market: createMarket(1) };
  world.clock.set(start, true);
  const { market, clock } = world;
  const exchange = createExchange(world, false);
  const pairOf = (symbol: string) => market.find(symbol)!;
  const btc = pairOf('BTC.PERP/USDT');

  const jump = (milliseconds: number) => {
    clock.shift(milliseconds);
    exchange.catchUp();
    expect(exchange.ledger.check()).toEqual([]);
  };
  /** Multiplies the price of a coin, and waits until the change has taken effect. */
  const step = (coin: string, factor: number) => {
    market.stepCoin(coin, factor, clock.now());
    jump(2000);
  };

  return {
    world,
    exchange,
    jump,
    step,
    /** Moves the price of BTC to a multiple of the price at the start. */
    moveTo: (factor: number) =>
      step('BTC', (factor * market.price(btc, start)) / market.price(btc, clock.now())),
    pairOf,
    btc,
    /** The latest price times a factor. */
    priceAt: (factor: number, pair = btc) =>
      money((market.price(pair, clock.now()) * factor).toFixed(pair.decimals)),
    /** Deposits money into the futures account. */
    fund: (amount: string | number, coin = 'USDT') => {
      exchange.ledger.move(houseAccount, `${user}/trader`, coin, money(amount), 'deposit');
      exchange.positions.pushAccount(user);
    },
    balance: (coin = 'USDT') => exchange.ledger.balance(`${user}/trader`, coin),
    openPositions: () => exchange.positions.accountOf(user).positions,
    /** In one-way mode, an order with a `positionSide` can only reduce that position: SELL for LONG, BUY for SHORT. */
    order: (side: 'BUY' | 'SELL', quantity: string, details: Partial<FuturesRequest> = {}) =>
      exchange.futures.place({
        userId: user,
        pair: btc,
        side,
        type: details.price ? 'LIMIT' : 'MARKET_QTY',
        positionSide: 'BOTH',
        price: 0n,
        quantity: money(quantity),
        ...details,
      }),
    /** By default, closes the whole long position when the price falls to `price`. */
    createTrigger: (details: Partial<TriggerRequest>) =>
      exchange.futures.triggers.create({
        userId: user,
        pair: btc,
        side: 'SELL',
        type: 'CLOSE',
        positionSide: 'LONG',
        priceKind: 'last',
        comparison: 'LESS_EQUAL',
        price: 0n,
        limit: 0n,
        quantity: 0n,
        spending: 0n,
        ...details,
      }),
  };
};

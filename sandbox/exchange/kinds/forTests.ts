// Opens the simulated exchange for tests of bots.

import { expect } from 'vitest';
import { createClock } from '../../core/clock';
import type { World } from '../../core/service';
import { createMarket } from '../../market/market';
import { fullBalancesOf } from '../balances/balances';
import { usdPriceOf } from '../core';
import { createExchange, type Exchange } from '../exchange';
import { profitAt } from '../futures/position';
import { houseAccount } from '../ledger';
import { formatMoney, minOf, money, multiply, sumOf } from '../money';

export const start = Date.UTC(2026, 5, 1);
export const user = '1';

/** Creates an exchange with one user who has some USDT and BTC. */
export const openExchange = () => {
  // 1 is the seed of the prices.
  const world: World = { clock: createClock(start), market: createMarket(1) };
  // The time only changes in `jump`.
  world.clock.set(start, true);
  // Without the demo account's history.
  const exchange = createExchange(world, false);
  for (const [coin, amount] of [
    ['USDT', 100_000],
    ['BTC', 1],
  ] as const)
    exchange.ledger.move(houseAccount, `${user}/spot`, coin, money(amount), 'deposit');
  return {
    exchange,
    jump: (milliseconds: number) => {
      world.clock.shift(milliseconds);
      exchange.catchUp();
    },
  };
};

/** Checks that the ledger is balanced, that balances match it, and that ended bots hold nothing. */
export const checkBooks = (exchange: Exchange) => {
  const { ledger, holdings, positions } = exchange;
  expect(ledger.check()).toEqual([]);
  const coinValue = sumOf(ledger.holdingsOf(user), ({ coin, amount }) =>
    multiply(usdPriceOf(exchange, coin), amount),
  );
  const botPositions = holdings.of(user).flatMap(({ ledgerAccount }) => positions.heldBy(ledgerAccount));
  // Positions of bots are valued at the latest price, the user's own ones at the mark price.
  const unrealizedProfits = [
    ...botPositions.map(
      (position) => [position, profitAt(position, exchange.priceOf(position.pair))] as const,
    ),
    ...positions.of(user).map((position) => [position, positions.openGainOf(position)] as const),
  ];
  // The part of the bots' value that the exchange takes back at their end: its loan, or what is left of it, and for prop trading
  // (`isProfitForExchange`) also the profit. Loans are in USDT, like their bots.
  const lentValue = sumOf(holdings.of(user), ({ loan, ledgerAccount, status }) => {
    if (!loan || status !== 'open') return 0n;
    const botValue =
      ledger.balance(ledgerAccount, loan.coin) +
      sumOf(positions.heldBy(ledgerAccount), (position) =>
        profitAt(position, exchange.priceOf(position.pair)),
      );
    return loan.isProfitForExchange ? botValue : minOf(botValue, loan.amount);
  });
  const totalValue =
    coinValue +
    sumOf(unrealizedProfits, ([{ pair }, gain]) => multiply(usdPriceOf(exchange, pair.quote), gain)) -
    lentValue;
  expect(Number(fullBalancesOf(exchange, user).total_in_usdt)).toBeCloseTo(
    Number(formatMoney(totalValue)),
    9,
  );
  for (const { ledgerAccount, status } of holdings.of(user))
    if (status !== 'open') expect(ledger.coinsOf(ledgerAccount)).toEqual([]);
};

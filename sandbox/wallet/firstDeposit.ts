// Simulates a deposit for new accounts.

import type { World } from '../core/service';
import { usdPriceOf } from '../exchange/core';
import type { Exchange } from '../exchange/exchange';
import { divide, formatMoney, money, roundDown } from '../exchange/money';
import type { ChainCoin } from './chainCoins';
import { depositAddressOf } from './walletUsers';

/**
 * Called when a user loads a deposit address. New accounts then receive about 1,000 dollars, as there are no external senders.
 * Tests turn this off by leaving out `onFirstDeposit`.
 */
export const sendFirstDeposit = (world: World, exchange: Exchange, userId: string, entry: ChainCoin) => {
  if (!world.onFirstDeposit || exchange.movements.of(userId).length) return;
  const amount = roundDown(divide(money(1000), usdPriceOf(exchange, entry.coin)), 4);
  exchange.movements.deposit({ userId, entry, amount, ...depositAddressOf(entry, userId) });
  world.onFirstDeposit(`${formatMoney(amount)} ${entry.coin}`);
};

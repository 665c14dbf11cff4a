import type { World } from '../core/service';
import { dollarsOf } from '../exchange/core';
import type { Exchange } from '../exchange/exchange';
import { cut, money, over, textOf } from '../exchange/money';
import type { ChainCoin } from './chainCoins';
import { depositAddressOf } from './walletUsers';

/** New accounts would wait for ever: nobody outside sends anything here. Their first address gets some $1,000. */
export const sendFirstDeposit = (world: World, exchange: Exchange, userId: string, entry: ChainCoin) => {
  if (!world.onFirstDeposit || exchange.movements.of(userId).length) return;
  const amount = cut(over(money(1000), dollarsOf(exchange, entry.coin)), 4);
  exchange.movements.deposit({ userId, entry, amount, ...depositAddressOf(entry, userId) });
  world.onFirstDeposit(`${textOf(amount)} ${entry.coin}`);
};

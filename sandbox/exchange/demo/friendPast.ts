// Creates the simulated history of the demo account's friend.

import { day } from '../../core/spans';
import type { Holdings } from '../bots/holdings';
import { type ExchangeCore, requirePair } from '../core';
import type { createFutures } from '../futures/futuresOrders';
import { houseAccount } from '../ledger';
import { money, multiply, roundDown } from '../money';
import { copyOfLeader } from './leaders';

/**
 * Plays the history of the demo account's friend, who has futures positions and copies a bot. The demo account itself hasn't
 * opened its futures account yet.
 */
export const playFriendPast = (
  core: ExchangeCore,
  { futures, holdings }: { futures: ReturnType<typeof createFutures>; holdings: Holdings },
  userId: string,
) => {
  const { events, ledger, priceOf } = core;
  const start = events.now();
  /** Counts from the start of the simulated history, `demoPastDuration` before the sandbox starts. */
  const afterDays = (days: number, act: () => void) => events.at(start + days * day, act);
  /** Places a market order, or a limit order at a part of the latest price. */
  const trade = (coin: string, side: 'BUY' | 'SELL', quantity: string, priceShare?: string) => {
    const pair = requirePair(core, `${coin}.PERP`, 'USDT');
    const price = priceShare ? roundDown(multiply(priceOf(pair), money(priceShare)), pair.decimals) : 0n;
    const details = { userId, pair, side, positionSide: 'BOTH', quantity: money(quantity) } as const;
    return futures.place({ ...details, type: price ? 'LIMIT' : 'MARKET_QTY', price });
  };

  ledger.move(houseAccount, `${userId}/trader`, 'USDT', money(8000), 'deposit');
  // Will be invested completely in the one-click position.
  ledger.move(houseAccount, `${userId}/spot`, 'USDT', money(200), 'deposit');
  afterDays(20, () => trade('BTC', 'BUY', '0.05'));
  afterDays(22, () => trade('BTC', 'SELL', '0.05'));
  afterDays(24, () => trade('ETH', 'SELL', '0.5'));
  afterDays(25, () => trade('ETH', 'BUY', '0.5'));
  afterDays(26, () => {
    ledger.move(houseAccount, `${userId}/spot`, 'USDT', money(600), 'deposit');
    holdings.create(userId, 'grid_v5', copyOfLeader(holdings, 'Mira Tides', '600'));
  });
  afterDays(28, () => trade('SOL', 'SELL', '5'));
  afterDays(29, () => {
    trade('BTC', 'BUY', '0.05');
    // Stays open, as its price is 20% below the market.
    trade('BTC', 'BUY', '0.02', '0.8');
    const position = { base: 'ETH.PERP', quote: 'USDT', side: 'BUY', mode: 'Market', leverage: '5' };
    holdings.create(userId, 'futures_lite', { ...position, quote_invest: '200' });
  });
};

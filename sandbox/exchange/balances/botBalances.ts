// Calculates what a simulated bot holds, with and without the exchange's money.

import type { Holding } from '../bots/bot';
import type { ExchangeCore } from '../core';
import type { Positions } from '../futures/positions';
import { divide, minOf, type Money, multiply } from '../money';
import { botBalancesOf, type CoinBalance } from './coinBalances';

/** What the value of a bot is calculated from. */
export interface BotSources extends ExchangeCore {
  positions: Positions;
}

/**
 * Amount of a bot's base coins. If the bot must sell them at an agreed price below the market, it is reduced to the coins that
 * are worth the proceeds at the market price.
 */
export const amountAtAgreedPrice = (sources: BotSources, { bot, pair }: Holding, amount: Money): Money => {
  const [agreedPrice, price] = [bot.agreedSellPrice?.(), sources.priceOf(pair)];
  return agreedPrice !== undefined && agreedPrice < price
    ? divide(multiply(amount, agreedPrice), price)
    : amount;
};
/** Balances of a bot, valued at its agreed price. Includes money that the exchange has lent. */
export const balancesWithLoanOf = (sources: BotSources, holding: Holding): CoinBalance[] =>
  botBalancesOf(sources, holding).map((balance) =>
    balance.coin === holding.pair.base
      ? { ...balance, amount: amountAtAgreedPrice(sources, holding, balance.amount) }
      : balance,
  );

/** The user's part of a bot's balances. */
export const userBalancesOf = (sources: BotSources, holding: Holding): CoinBalance[] => {
  const [balances, { loan }] = [balancesWithLoanOf(sources, holding), holding];
  if (!loan) return balances;
  // The exchange gets back its loan and all profit.
  if (loan.isProfitForExchange) return [];
  return balances.map((balance) =>
    balance.coin === loan.coin
      ? { ...balance, amount: balance.amount - minOf(loan.amount, balance.amount + balance.gain) }
      : balance,
  );
};

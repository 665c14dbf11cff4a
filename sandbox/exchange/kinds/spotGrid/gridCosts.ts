// Tracks the average cost of a simulated grid's coins.

import type { TradingDesk } from '../../bots/tradingDesk';
import { usdPriceOf } from '../../core';
import { divide, formatMoney, type Money, multiply, zeroIfNegative } from '../../money';

/** Tracks a grid's initial balances and the average cost of its coins. */
export const createGridCosts = (desk: TradingDesk) => {
  const { base, quote } = desk.pair;
  const quotePriceInDollars = () => usdPriceOf(desk.core, quote);
  let openingState = { price: 0n, base: 0n, quote: 0n, usdPerQuote: 0n };
  /** Cost of the bot's coins in the quote coin, with fees. */
  let cost = multiply(desk.botBalance(base), desk.price());
  const averageCost = () => (desk.botBalance(base) ? divide(cost, desk.botBalance(base)) : 0n);
  let closingState: { usdPerQuote: Money; average: Money } | undefined;

  /** Replaces `desk.trade` while the grid runs, to keep `cost` up to date. */
  const trade: TradingDesk['trade'] = (side, amount, ...details) => {
    const heldAmount = desk.botBalance(base);
    const executedTrade = desk.trade(side, amount, ...details);
    // Sold coins leave at their average cost. The scale of `Money` cancels out, so this needs no `multiply` or `divide`.
    cost += side === 'buy' ? executedTrade.value + executedTrade.fee : -(cost * amount) / heldAmount;
    return executedTrade;
  };
  return {
    trade,
    /** Call this after the opening trade. */
    open: (price: Money) => {
      openingState = {
        price,
        base: desk.botBalance(base),
        quote: desk.botBalance(quote),
        usdPerQuote: quotePriceInDollars(),
      };
    },
    /** Call this before the coins are sold. */
    close: () => {
      closingState = { usdPerQuote: quotePriceInDollars(), average: averageCost() };
    },
    record: (balances: { base: Money; quote: Money }, gridProfit: Money) => ({
      open_init_price: formatMoney(openingState.price),
      open_quote_price: formatMoney(openingState.usdPerQuote),
      open_base_amount: formatMoney(openingState.base),
      open_quote_amount: formatMoney(openingState.quote),
      closed_quote_price: formatMoney(closingState?.usdPerQuote ?? 0n),
      avg_open_price: formatMoney(closingState?.average ?? averageCost()),
      // Price at which the grid's total value equals the investment, without the profit of its trades.
      break_even_without_grid_profit: formatMoney(
        balances.base
          ? zeroIfNegative(divide(desk.invested() - balances.quote + gridProfit, balances.base))
          : 0n,
      ),
    }),
  };
};

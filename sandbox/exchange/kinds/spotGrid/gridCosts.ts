import type { TradingDesk } from '../../bots/bot';
import { usdPriceOf } from '../../core';
import { divide, formatMoney, type Money, multiply, zeroIfNegative } from '../../money';

/** Tracks a grid's initial balances and the average cost of its coins. */
export const createGridCosts = (desk: TradingDesk) => {
  const { base, quote } = desk.pair;
  const dollars = () => usdPriceOf(desk.core, quote);
  let opened = { price: 0n, base: 0n, quote: 0n, dollars: 0n };
  let cost = multiply(desk.balance(base), desk.price());
  const average = () => (desk.balance(base) ? divide(cost, desk.balance(base)) : 0n);
  let closed: { dollars: Money; average: Money } | undefined;

  const trade: TradingDesk['trade'] = (side, amount, ...details) => {
    const held = desk.balance(base);
    const done = desk.trade(side, amount, ...details);
    cost += side === 'buy' ? done.value + done.fee : -(cost * amount) / held;
    return done;
  };
  return {
    trade,
    open: (price: Money) => {
      opened = { price, base: desk.balance(base), quote: desk.balance(quote), dollars: dollars() };
    },
    /** Call this before the coins are sold. */
    close: () => {
      closed = { dollars: dollars(), average: average() };
    },
    record: (held: { base: Money; quote: Money }, gridProfit: Money) => ({
      open_init_price: formatMoney(opened.price),
      open_quote_price: formatMoney(opened.dollars),
      open_base_amount: formatMoney(opened.base),
      open_quote_amount: formatMoney(opened.quote),
      closed_quote_price: formatMoney(closed?.dollars ?? 0n),
      avg_open_price: formatMoney(closed?.average ?? average()),
      // Price at which the grid's total value equals the investment, without the profit of its trades.
      break_even_without_grid_profit: formatMoney(
        held.base ? zeroIfNegative(divide(desk.invested() - held.quote + gridProfit, held.base)) : 0n,
      ),
    }),
  };
};

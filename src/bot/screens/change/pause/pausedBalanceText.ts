import type { FormatNum } from '@/base/texts/numbers';
import { runningGridOf } from '@/bot/grid/runningGrid';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/** Coins that a paused spot grid holds. */
export const pausedBalanceText = (order: ExchangeOrder, symbol: ExchangeSymbol, num: FormatNum) => {
  const grid = runningGridOf(order);
  const { baseDisplay, quoteDisplay, amount } = symbol;
  return (
    grid &&
    `${num(grid.baseAmount, { precision: amount, coin: baseDisplay })}\n${num(grid.quoteAmount, { precision: 8, coin: quoteDisplay })}`
  );
};

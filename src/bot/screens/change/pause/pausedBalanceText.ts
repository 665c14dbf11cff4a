import type { FormatNum } from '@/base/texts/numbers';
import { runningGridOf } from '@/bot/grid/runningGrid';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/** Amounts of both coins that a paused spot grid holds, one per line. Undefined for other bots. */
export const pausedBalanceText = (order: ExchangeOrder, symbol: ExchangeSymbol, num: FormatNum) => {
  const grid = runningGridOf(order);
  const { baseDisplay, quoteDisplay, amount } = symbol;
  return (
    grid &&
    `${num(grid.baseAmount, { precision: amount, coin: baseDisplay })}\n${num(grid.quoteAmount, { precision: 8, coin: quoteDisplay })}`
  );
};

// Writes the record of a simulated futures grid.

import { day } from '../../../core/spans';
import { type BotTrade, isClosingTrade } from '../../bots/history';
import { formatMoney, type Money } from '../../money';
import type { LegState } from './legPreview';

export interface Prices {
  /** In the quote coin. */
  price: Money;
  /** Price of the quote coin in dollars. */
  quoteInDollars: Money;
}

interface LegHistory {
  trades: readonly BotTrade[];
  /** Undefined until the grid starts. */
  openPrices?: Prices;
  /** Undefined until it ends. */
  closePrices?: Prices;
}

export const legToWire = (
  { desk, book, legMoney, settings, leverage, grid, isPaused }: LegState,
  { trades, openPrices, closePrices }: LegHistory,
) => {
  // Can be negative for a grid of a hedge, whose losses the other grid has paid.
  const finalBalance = formatMoney(closePrices ? legMoney.balance() : 0n);
  const closingTrades = trades.filter(isClosingTrade);
  return {
    ...settings,
    ...(isPaused && { status: 'paused' }),
    ...legMoney.record(),
    leverage: String(leverage),
    condition_triggered: openPrices !== undefined,
    position: formatMoney(book.size()),
    position_open_price: formatMoney(book.entry()),
    avg_open_price: formatMoney(book.entry()),
    open_price: formatMoney(openPrices?.price ?? 0n),
    open_quote_price: formatMoney(openPrices?.quoteInDollars ?? 0n),
    closed_price: formatMoney(closePrices?.price ?? 0n),
    closed_quote_price: formatMoney(closePrices?.quoteInDollars ?? 0n),
    // The client adds `quote_amount_sell` to get the released funds.
    unlock_quote_amount: finalBalance,
    quote_amount_sell: '0',
    quote_amount_before_sell: finalBalance,
    per_volume: formatMoney(grid?.amount ?? 0n),
    trx_history: closingTrades.length,
    trx_24h: closingTrades.filter(({ time }) => time > desk.now() - day).length,
  };
};

import { $st } from '@/base/texts/translate';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { gridCoinOf, gridOf } from '@/bot/read/gridOf';
import type { GridOrder } from '@/bot/read/spotGridRecord';

// The record of a grid contains the profit of its trades twice. `gridProfitOriginal` comes from the server, and is always in the
// quote coin. `gridProfit` is calculated from it for the bot's card. They only differ for older spot grids, which deduct fees, and can
// count their profit in the base coin.

/** Profit above the list of a grid's trades. */
interface ListedProfit {
  coin: string;
  /** Profit of all listed trades, including withdrawn and reinvested profit. */
  total?: number;
  /** Further profits in the quote coin, for users who compare the total with other figures. */
  otherProfits: readonly { title: string; amount: number }[];
}

const profitOfFutures = (bot: ExchangeOrder, grid: FuturesGridOrder): ListedProfit => {
  const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
  return {
    coin: bot.quote,
    total: grid.gridProfitOriginal,
    // The bot's card shows the profit of both sides.
    otherProfits:
      hedge?.long && hedge.short ? [{ title: $st('bot_records_both_sides'), amount: hedge.gridProfit }] : [],
  };
};

const profitOfSpotGrid = (bot: ExchangeOrder, grid: GridOrder): ListedProfit => {
  const { quote, baseDisplay } = bot;
  if (gridCoinOf(bot, grid) === quote) return { coin: quote, total: grid.gridProfit, otherProfits: [] };
  // This grid counts its profit in the base coin, but the listed trades have theirs in the quote coin.
  return {
    coin: baseDisplay,
    // Converted at the latest price, so the profit is wrong if that is unknown.
    total: grid.latestPrice > 0 ? grid.gridProfit : undefined,
    otherProfits: [{ title: $st('bot_records_in_coin', { coin: quote }), amount: grid.gridProfitOriginal }],
  };
};

/**
 * Returns the figures above the list of a grid's trades: their profit, and their number within 24 hours (`today`) and since the start
 * (`all`).
 *
 * A hedge consists of a long and a short futures grid. `trend` selects one of them. Without it, the result for a hedge only contains
 * the numbers of trades.
 */
export const gridTotals = (
  bot: ExchangeOrder,
  trend?: 'long' | 'short',
): ListedProfit & { today?: number; all?: number } => {
  const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
  const side = trend && hedge?.[trend];
  const futures = side ?? bot.exchangeGridV4FuturesOrder;
  const spot = gridOf(bot);
  const { trx_24h: today, trx_history: all } = side ?? hedge ?? futures ?? spot ?? {};
  const count = { today, all };
  if (futures) return { ...count, ...profitOfFutures(bot, futures) };
  if (spot) return { ...count, ...profitOfSpotGrid(bot, spot) };
  return { ...count, coin: bot.quote, otherProfits: [] };
};
